using System.Text;
using Nimbrel.SaveGameSystem.Security;

/// <summary>Encrypts single values that are not part of the save. Unlike the save's encryption, it also encrypts empty strings.</summary>
public static class AESEncrypt
{
    public static string EncryptText(string plain, AesKey key) =>
        Convert.ToBase64String(SGAesEncrypt.EncryptBytes(Encoding.UTF8.GetBytes(plain), key));

    public static string DecryptText(string cipher, AesKey key) =>
        Encoding.UTF8.GetString(SGAesEncrypt.DecryptBytes(Convert.FromBase64String(cipher), key));

    /// <summary>Encrypts a number from 0 to 255.</summary>
    public static byte[] EncryptInt(int number, AesKey key) => SGAesEncrypt.EncryptBytes([checked((byte)number)], key);

    public static int DecryptInt(byte[] cipher, AesKey key) => SGAesEncrypt.DecryptBytes(cipher, key)[0];
}
