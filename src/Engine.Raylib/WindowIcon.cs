using Raylib_cs;

namespace Nimbrel.Engine.Window;

/// <summary>Sets the icon of the window and its taskbar entry. The system chooses from the available sizes.</summary>
internal static unsafe class WindowIcon
{
    /// <param name="path">Path of an .ico file that contains PNG images.</param>
    public static void Set(string path)
    {
        // macOS does not support icons for individual windows.
        if (OperatingSystem.IsMacOS()) return;
        var data = File.ReadAllBytes(path);
        // The 6-byte header ends with the number of images. Each has a 16-byte entry that ends with the image's length and offset.
        var images = new Raylib_cs.Image[BitConverter.ToInt16(data, 4)];
        for (var i = 0; i < images.Length; i++)
        {
            var (length, start) = (BitConverter.ToInt32(data, 14 + 16 * i), BitConverter.ToInt32(data, 18 + 16 * i));
            images[i] = Raylib.LoadImageFromMemory(".png", data[start..(start + length)]);
        }
        fixed (Raylib_cs.Image* first = images) Raylib.SetWindowIcons(first, images.Length);
        foreach (var image in images) Raylib.UnloadImage(image);
    }
}
