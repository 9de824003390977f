namespace Nimbrel.DBManagerSystem;

/// <summary>A database on the disk: the file and what SQLite keeps beside it.</summary>
internal static class DatabaseFile
{
    // Left behind by a crash, these would be applied to whatever file stands there next.
    private static readonly string[] Companions = ["-journal", "-wal", "-shm"];

    /// <summary>Puts a template there under another password. The old file stays until the new one is complete.</summary>
    public static void Install(byte[] template, string path, string passwordSetup, string password)
    {
        var beside = path + ".install";
        try
        {
            SafeFile.Write(beside, template);
            // Opening it proves that the template can be read, before it takes the place of a file that can.
            using (var connection = new SqliteConnection(beside, passwordSetup))
                if (passwordSetup != password) connection.ChangePassword(password);
            foreach (var end in Companions) File.Delete(path + end);
            SafeFile.Replace(path, beside);
        }
        finally
        {
            Delete(beside);
        }
    }

    /// <summary>Renames the database to a name of its own and answers it.</summary>
    public static string MoveAside(string path)
    {
        var aside = $"{path}.{Clock.Now:yyyyMMdd-HHmmss}";
        for (var i = 2; File.Exists(aside); i++) aside = $"{path}.{Clock.Now:yyyyMMdd-HHmmss}-{i}";
        Rename(path, aside);
        return aside;
    }

    public static void Rename(string path, string name)
    {
        // First what belongs to it: a crash in between leaves the database where it is looked for.
        foreach (var end in Companions)
            if (File.Exists(path + end)) File.Move(path + end, name + end);
        File.Move(path, name);
    }

    public static void Delete(string path)
    {
        foreach (var end in Companions.Prepend(""))
            if (File.Exists(path + end)) File.Delete(path + end);
    }
}
