UPDATE Settings SET Value = 6 WHERE Name = 'DatabaseVersion';
