using Raylib_cs;

namespace Nimbrel.Engine.Window;

/// <summary>The sign of the program in the window's frame and in the list of windows, which takes the size that suits it.</summary>
internal static unsafe class WindowIcon
{
    /// <param name="path">An .ico file of PNG pictures.</param>
    public static void Show(string path)
    {
        // A window on a Mac has none.
        if (OperatingSystem.IsMacOS()) return;
        var file = File.ReadAllBytes(path);
        // Behind a head of 6 bytes stands an entry for each picture, which ends with its length and its place.
        var pictures = new Raylib_cs.Image[BitConverter.ToInt16(file, 4)];
        for (var i = 0; i < pictures.Length; i++)
        {
            var (length, start) = (BitConverter.ToInt32(file, 14 + 16 * i), BitConverter.ToInt32(file, 18 + 16 * i));
            pictures[i] = Raylib.LoadImageFromMemory(".png", file[start..(start + length)]);
        }
        fixed (Raylib_cs.Image* first = pictures) Raylib.SetWindowIcons(first, pictures.Length);
        foreach (var picture in pictures) Raylib.UnloadImage(picture);
    }
}
