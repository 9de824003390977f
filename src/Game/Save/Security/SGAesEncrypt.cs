using System.Security.Cryptography;
using System.Text;

namespace Nimbrel.SaveGameSystem.Security;

/// <summary>A key of 32 bytes. A string is converted to ASCII and padded with spaces or truncated.</summary>
public readonly struct AesKey
{
    private readonly byte[]? bytes;

    private AesKey(byte[] bytes) => this.bytes = bytes;

    internal byte[] Bytes
    {
        get
        {
            SGAesEncrypt.ValidateKeyBytes(bytes);
            return bytes!;
        }
    }

    public static implicit operator AesKey(string text) => new(SGAesEncrypt.GetKeyBytes(text));
    public static implicit operator AesKey(byte[] bytes) => new(bytes);
}

/// <summary>Encrypts saves with AES-256. The initialisation vector is fixed, because existing saves use it.</summary>
public static class SGAesEncrypt
{
    private const int KeyLength = 32;
    private const int VectorLength = 16;
    // Throws for invalid UTF-8, because the save must then be corrupt.
    private static readonly UTF8Encoding Utf8 = new(encoderShouldEmitUTF8Identifier: false, throwOnInvalidBytes: true);

    public static byte[] GetIV()
    {
        var vector = SaveSettings.Current.vector;
        if (vector.Length == 0) throw new InvalidOperationException("Default IV không được để trống");
        return Encoding.ASCII.GetBytes(Fit(vector, VectorLength));
    }

    public static string ValidateAndFixKeyString(string? key) =>
        string.IsNullOrEmpty(key) ? throw new ArgumentException("Key cannot null or empty") : Fit(key, KeyLength);

    public static void ValidateKeyBytes(byte[]? key)
    {
        if (key is null or []) throw new ArgumentException("Key cannot null or empty");
        if (key.Length != KeyLength) throw new ArgumentException("Key must have a length of 32");
    }

    public static byte[] GetKeyBytes(string? key) => Encoding.ASCII.GetBytes(ValidateAndFixKeyString(key));

    public static byte[] EncryptBytes(byte[] plain, AesKey key)
    {
        if (plain is null) throw new ArgumentException("PlainBytes null!");
        using var aes = Create(key);
        return aes.EncryptCbc(plain, aes.IV);
    }

    public static byte[] DecryptBytes(byte[] cipher, AesKey key)
    {
        if (cipher is null or []) throw new ArgumentException("CipherBytes null!");
        using var aes = Create(key);
        return aes.DecryptCbc(cipher, aes.IV);
    }

    /// <summary>Encrypts a string to Base64. An empty string stays empty.</summary>
    public static string EncryptString(string plain, AesKey key) =>
        string.IsNullOrEmpty(plain) ? plain : Convert.ToBase64String(EncryptBytes(Utf8.GetBytes(plain), key));

    public static string DecryptString(string cipher, AesKey key) =>
        string.IsNullOrEmpty(cipher) ? cipher : Utf8.GetString(DecryptBytes(Convert.FromBase64String(cipher), key));

    public static byte[] EncryptStringToBytes(string plain, AesKey key) =>
        string.IsNullOrEmpty(plain) ? [] : EncryptBytes(Utf8.GetBytes(plain), key);

    public static string DecryptBytesToString(byte[] cipher, AesKey key) =>
        cipher is null or [] ? "" : Utf8.GetString(DecryptBytes(cipher, key));

    public static byte[] EncryptInt(int number, AesKey key)
    {
        var plain = new byte[sizeof(int)];
        System.Buffers.Binary.BinaryPrimitives.WriteInt32LittleEndian(plain, number);
        return EncryptBytes(plain, key);
    }

    public static int DecryptInt(byte[] cipher, AesKey key) =>
        System.Buffers.Binary.BinaryPrimitives.ReadInt32LittleEndian(DecryptBytes(cipher, key));

    private static Aes Create(AesKey key)
    {
        var aes = Aes.Create();
        aes.Key = key.Bytes;
        aes.IV = GetIV();
        return aes;
    }

    private static string Fit(string text, int length) => text.PadRight(length)[..length];
}
