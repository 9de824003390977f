namespace Nimbrel.DBManagerSystem;

/// <summary>Installs, renames and deletes database files, together with SQLite's auxiliary files next to them.</summary>
internal static class DatabaseFile
{
    // SQLite's auxiliary files. Leftover ones could corrupt a new database with the same name.
    private static readonly string[] AuxiliarySuffixes = ["-journal", "-wal", "-shm"];

    /// <summary>Installs a copy of the template, and changes its password.</summary>
    /// <param name="passwordSetup">Password of the template.</param>
    /// <param name="password">Password of the installed file.</param>
    public static void Install(byte[] template, string path, string passwordSetup, string password)
    {
        var tempPath = path + ".install";
        try
        {
            SafeFile.Write(tempPath, template);
            // Open the new file even if its password stays the same, to check the file before it replaces the old one.
            using (var connection = new SqliteConnection(tempPath, passwordSetup))
                if (passwordSetup != password) connection.ChangePassword(password);
            foreach (var suffix in AuxiliarySuffixes) File.Delete(path + suffix);
            SafeFile.Replace(path, tempPath);
        }
        finally
        {
            Delete(tempPath);
        }
    }

    /// <summary>Renames the database to an unused name with a timestamp and returns the new path.</summary>
    public static string RenameWithTimestamp(string path)
    {
        var newPath = $"{path}.{Clock.Now:yyyyMMdd-HHmmss}";
        for (var i = 2; File.Exists(newPath); i++) newPath = $"{path}.{Clock.Now:yyyyMMdd-HHmmss}-{i}";
        Rename(path, newPath);
        return newPath;
    }

    public static void Rename(string path, string name)
    {
        // Rename the database last. Otherwise, a crash could leave its auxiliary files behind for the next database at this path.
        foreach (var suffix in AuxiliarySuffixes)
            if (File.Exists(path + suffix)) File.Move(path + suffix, name + suffix);
        File.Move(path, name);
    }

    public static void Delete(string path)
    {
        foreach (var suffix in AuxiliarySuffixes.Prepend(""))
            if (File.Exists(path + suffix)) File.Delete(path + suffix);
    }
}
