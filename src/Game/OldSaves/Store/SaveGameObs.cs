using System.Buffers;
using System.Diagnostics.CodeAnalysis;
using Nimbrel.DBManagerSystem;
using Nimbrel.SaveGameSystem.PassHolder;
using Nimbrel.SaveGameSystem.Security;

namespace Nimbrel.SaveGameObsSystem;

/// <summary>The save system of earlier versions. Each player has an encrypted database. Main thread only.</summary>
public static class SaveGameObs
{
    internal const string m_fileSetupPath = "Nimbrel/SaveGame/SaveGameDB";
    private const string m_folderPath = "UserData";
    private const string AutoPasswordKey = "save ultra user: {0}";

    // Characters that at least one supported file system forbids in file names.
    private static readonly SearchValues<char> NotInFileNames =
        SearchValues.Create([.. "/\\:*?\"<>|", .. Enumerable.Range(0, 32).Select(control => (char)control)]);

    private static DBManager? m_dbManager;
    private static UserData? m_userData;
    private static UserResource? m_userResource;
    private static UserEvent? m_userEvent;
    private static PlayerPrefsCrypt? m_playerPrefs;
    private static PasswordHolder? m_passHolder;
    private static FileCrypt? m_fileCrypt;
    private static WaitToken<bool>? m_twLogin;

    static SaveGameObs() => Statics.OnReset(Reset);

    /// <summary>Folder of the legacy save, relative to the data folder. The gallery changes it, so as not to touch the player's save.</summary>
    public static string FolderPath
    {
        get;
        set
        {
            if (value != field) CloseFiles();
            field = value;
        }
    } = m_folderPath;

    /// <summary>JSON documents in the logged-in player's save. Null if nobody is logged in.</summary>
    public static UserData? UD => LogIfLoggedOut(m_userData, nameof(UD));

    /// <summary>Items of the logged-in player. Null if nobody is logged in.</summary>
    public static UserResource? UR => LogIfLoggedOut(m_userResource, nameof(UR));

    /// <summary>Event counters of the logged-in player. Null if nobody is logged in.</summary>
    public static UserEvent? UE => LogIfLoggedOut(m_userEvent, nameof(UE));

    public static PlayerPrefsCrypt PlayerPrefs => m_playerPrefs ??= new();
    public static PasswordHolder PassHolder => m_passHolder ??= new();
    public static FileCrypt FileCrypt => m_fileCrypt ??= new();

    internal static string m_passwordToSetupDB => SaveSettings.Current.setupPassword;

    /// <summary>Logs a player in. Returns false on failure.</summary>
    /// <param name="force">True to rename an unreadable database and create a new one.</param>
    public static bool Login(string? userId, string? password, bool force)
    {
        if (GetImmediateResult(ref userId, ref password) is { } result) return result;
        var path = GetAbsoluteFilePath(userId!);
        return InitAfterLogin(() => Open<DBManager>(force ? DBManager.CreateForce : DBManager.Create, path, password!), path, password!, force);
    }

    /// <summary>Like <see cref="Login"/>, but does not block the game. Other logins are rejected until this one has finished.</summary>
    public static WaitToken<bool> LoginAsync(string? userId, string? password, bool force)
    {
        if (GetImmediateResult(ref userId, ref password) is { } result) return WaitToken<bool>.CreateHasResulted(result);
        var login = m_twLogin = new();
        var path = GetAbsoluteFilePath(userId!);
        Open<WaitToken<DBManager>>(force ? DBManager.CreateForceAsync : DBManager.CreateAsync, path, password!).OnFinish(opening =>
        {
            m_twLogin = null;
            login.SetResult(InitAfterLogin(() => opening.Result, path, password!, force));
        });
        return login;
    }

    /// <summary>Logs in with a password that is generated for the given player.</summary>
    public static bool LoginWithAutoPassword(string userId, bool force) => Login(userId, GetAutoPassword(userId), force);

    public static WaitToken<bool> LoginAsyncWithAutoPassword(string userId, bool force) => LoginAsync(userId, GetAutoPassword(userId), force);

    /// <summary>Logs the player out. Returns when everything is saved and the file is closed.</summary>
    public static void Logout()
    {
        if (!IsLoggedIn())
        {
            Log.Info("<color=green>Đã logout rồi!</color>");
            return;
        }
        Close();
        Log.Info("<color=green>Logout thành công!</color>");
    }

    /// <summary>Logs the player out and deletes their database. Throws if the database is still in use.</summary>
    /// <param name="userId">The id in any case, but without spaces around it.</param>
    public static void DeleteUserData(string userId)
    {
        userId = userId.ToLowerInvariant();
        var path = GetAbsoluteFilePath(userId);
        if (m_twLogin is not null) throw new InvalidOperationException("Không thể xóa vì database đang được sử dụng: " + path);
        if (GetCurrentUserID() == userId) Logout();
        DBManager.DeleteDB(path);
    }

    public static bool IsLoggedIn() => m_dbManager is not null;

    /// <summary>True unless another player is logged in, so also if nobody is.</summary>
    /// <param name="userId">The id in lower case.</param>
    public static bool IsLoggedIn(string userId) => !IsLoggedIn() || GetCurrentUserID() == userId;

    public static bool IsLoggedIn_WithLog(string userId)
    {
        var isLoggedIn = IsLoggedIn(userId);
        Log.Info(isLoggedIn ? "<color=green>Đã login rồi!</color>" : $"<color=red>Đang login vào user khác: {GetCurrentUserID()}</color>");
        return isLoggedIn;
    }

    public static string? GetCurrentUserID() => Path.GetFileNameWithoutExtension(m_dbManager?.FileName)?.ToLowerInvariant();

    /// <summary>Returns the path of a player's database, relative to the data folder.</summary>
    public static string GetFilePathWithUserID(string userId) => IsFileName(userId)
        ? Path.Combine(FolderPath, userId + ".db")
        : throw new ArgumentException($"\"{userId}\" is not a valid user id.", nameof(userId));

    private static string GetAbsoluteFilePath(string userId) => DBManager.GetAbsoluteFilePath(GetFilePathWithUserID(userId));

    private static string Normalize(string userId) => userId.Trim().ToLowerInvariant();

    /// <summary>Returns the player's generated password, and creates it if necessary. Null if the id is invalid or saving fails.</summary>
    private static string? GetAutoPassword(string userId)
    {
        userId = Normalize(userId);
        if (!IsFileName(userId)) return null;
        try
        {
            return PassHolder.GetPassword(string.Format(AutoPasswordKey, userId));
        }
        catch (IOException error)
        {
            Log.Exception(error);
            return null;
        }
    }

    /// <summary>Returns the player's generated passwords from the preferences and their backup, without duplicates.</summary>
    internal static List<string> FindAutoPasswords(string userId) => PasswordHolder.FindPasswords(string.Format(AutoPasswordKey, userId));

    internal static bool IsFileName(string text) => text is not ("" or "." or "..") && !text.AsSpan().ContainsAny(NotInFileNames);

    private static T? LogIfLoggedOut<T>(T? table, string name) where T : class
    {
        if (table is null) Log.Info($"Không thể truy cập {name} khi chưa login");
        return table;
    }

    /// <summary>Returns the result of the login, or null if the database must be opened first.</summary>
    private static bool? GetImmediateResult(ref string? userId, ref string? password)
    {
        if (!IsHasAnotherLoginTask() || !ValidateUserIdAndPassword(ref userId, ref password)) return false;
        return IsLoggedIn() ? IsLoggedIn_WithLog(userId) : null;
    }

    /// <summary>Returns true if no other login is running, contrary to the method's name. Otherwise, logs an error.</summary>
    private static bool IsHasAnotherLoginTask()
    {
        if (m_twLogin is not null) Log.Error("Đang login async, phải đợi task này hoàn thành đã!");
        return m_twLogin is null;
    }

    private static bool ValidateUserIdAndPassword([NotNullWhen(true)] ref string? userId, [NotNullWhen(true)] ref string? password)
    {
        userId = userId is null ? null : Normalize(userId);
        password = password?.Trim();
        if (string.IsNullOrEmpty(userId)) Log.Error("UserID cannot empty!");
        else if (!IsFileName(userId)) Log.Error($"\"{userId}\" is not a valid user id.");
        else if (string.IsNullOrEmpty(password)) Log.Error("Password cannot empty!");
        else return true;
        return false;
    }

    private static T Open<T>(Func<string, string, string, string, T> create, string path, string password) =>
        create(m_fileSetupPath, path, m_passwordToSetupDB, password);

    private static bool InitAfterLogin(Func<DBManager> open, string path, string password, bool force)
    {
        try
        {
            m_dbManager = open();
            var userId = GetCurrentUserID()!;
            m_userData = new(userId, m_dbManager);
            m_userResource = new(userId, m_dbManager);
            m_userEvent = new(m_dbManager);
            Log.Info("<color=green>Login SaveGame thành công!</color>");
            return true;
        }
        catch (Exception error)
        {
            Log.Exception(error);
            if (!IsLoggedIn()) return false;
            Close();
            // Corruption is often found only here: opening the file reads just its first page.
            if (force && error is SqliteException { IsUnreadable: true })
                return InitAfterLogin(() => Open(DBManager.CreateFromTemplate, path, password), path, password, force: false);
            Log.Error("Login SaveGame error!");
            return false;
        }
    }

    private static void Close()
    {
        Logout_UD_UR_UE();
        var dbManager = m_dbManager!;
        m_dbManager = null;
        lock (dbManager) dbManager.CloseConnection();
    }

    private static void CloseFiles()
    {
        m_fileCrypt?.Close();
        m_fileCrypt = null;
    }

    private static void Logout_UD_UR_UE()
    {
        UserTable?[] tables = [m_userData, m_userResource, m_userEvent];
        (m_userData, m_userResource, m_userEvent) = (null, null, null);
        SaveTimeLimit.Run(() =>
        {
            foreach (var table in tables) table?.Logout();
        });
    }

    private static void Reset()
    {
        if (IsLoggedIn()) Close();
        CloseFiles();
        FolderPath = m_folderPath;
        (m_playerPrefs, m_passHolder, m_twLogin) = (null, null, null);
    }
}
