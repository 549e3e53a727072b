/*
 * Loads the raw bytes of the installed font files that suit a typeface. Load picks a list of file
 * names by platform and typeface and skips files that are missing or unreadable, so the result can
 * be empty. Windows and macOS names are joined to one font folder, while Linux names are looked up
 * in an index that is built on first use. Font collections are rebuilt as single-font files before
 * they are returned.
 */
using System.Buffers.Binary;

namespace Frameward.Desktop.Rendering.UserInterface;

/// <summary>Loads fonts that are installed on the system.</summary>
internal static class SystemFonts
{
    private static readonly string[] LinuxTextFonts =
    [
        "Lato-Black.ttf", "DejaVuSansCondensed-Bold.ttf", "DejaVuSans-Bold.ttf", "LiberationSans-Bold.ttf",
        "DroidSansFallbackFull.ttf", "wqy-zenhei.ttc", "NotoSansCJK-Bold.ttc", "NotoSansCJK-Regular.ttc",
    ];

    private static readonly string[] LinuxNumberFonts = ["Lato-BlackItalic.ttf", "DejaVuSansCondensed-BoldOblique.ttf", "LiberationSans-BoldItalic.ttf"];

    /// <summary>The paths of all fonts on Linux by file name. Each distribution uses different subfolders.</summary>
    private static readonly Lazy<Dictionary<string, string>> _linuxFontPaths = new(FindLinuxFonts);

    private static readonly string[] WindowsTextFonts = ["segoeuib.ttf", "arialbd.ttf", "msyh.ttc", "seguisym.ttf"];

    private static readonly string[] WindowsNumberFonts = ["segoeuiz.ttf", "arialbi.ttf"];

    private static readonly string[] MacTextFonts = ["Supplemental/Arial Bold.ttf", "Supplemental/Arial Unicode.ttf", "PingFang.ttc"];

    private static readonly string[] MacNumberFonts = ["Supplemental/Arial Bold Italic.ttf"];

    /// <summary>Returns the contents of all available font files, in order of preference.</summary>
    public static List<byte[]> Load(Typeface face)
    {
        bool isText = face == Typeface.Label;
        // An empty folder marks the Linux case, which also covers any platform other than Windows
        // and macOS.
        var (folder, files) = OperatingSystem.IsWindows() ? (Environment.GetFolderPath(Environment.SpecialFolder.Fonts), isText ? WindowsTextFonts
            : WindowsNumberFonts)
            : OperatingSystem.IsMacOS() ? ("/System/Library/Fonts", isText ? MacTextFonts : MacNumberFonts)
            : ("", isText ? LinuxTextFonts : LinuxNumberFonts);
        var fonts = new List<byte[]>();
        foreach (string file in files)
        {
            string? path = folder == "" ? _linuxFontPaths.Value.GetValueOrDefault(file) : Path.Combine(folder, file);
            if (!File.Exists(path))
                continue;
            // A collection whose offsets point outside its data makes the span or stream calls
            // throw an ArgumentException, so a damaged file costs a warning and the remaining
            // fonts still load.
            try
            {
                fonts.Add(ExtractFirstFont(File.ReadAllBytes(path)));
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
            {
                Log.Warn($"Cannot read the font {path}: {e.Message}");
            }
        }
        return fonts;
    }

    private static Dictionary<string, string> FindLinuxFonts()
    {
        string userFolder = Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), ".local/share/fonts");
        var options = new EnumerationOptions { RecurseSubdirectories = true, MaxRecursionDepth = 5 }; // links between folders can form a loop
        var paths = new Dictionary<string, string>();
        // The first path found for a file name wins, so the shared folders take precedence over
        // the user's.
        foreach (string folder in (string[])["/usr/share/fonts", "/usr/local/share/fonts", userFolder])
            if (Directory.Exists(folder))
                foreach (string path in Directory.EnumerateFiles(folder, "*", options))
                    paths.TryAdd(Path.GetFileName(path), path);
        return paths;
    }

    /// <summary>Extracts the first font from a font collection, because the graphics library does not support collections.</summary>
    private static byte[] ExtractFirstFont(byte[] data)
    {
        if (!data.AsSpan().StartsWith("ttcf"u8))
            return data;
        // The offset of the first font is at byte 12. A font starts with 12 bytes, followed by 16
        // per table, so with 10 tables the table data begins at byte 172.
        int start = (int)ReadUInt32(data, 12), tables = BinaryPrimitives.ReadUInt16BigEndian(data.AsSpan(start + 4)), next = 12 + tables * 16;
        using var face = new MemoryStream();
        Span<byte> offsetBytes = stackalloc byte[4];
        face.Write(data, start, next);
        for (int i = 0; i < tables; i++)
        {
            int entry = start + 12 + i * 16, length = (int)ReadUInt32(data, entry + 12);
            // Table offsets count from the start of the collection, so the copied one, at byte 8
            // of the entry, must be replaced by the table's new position.
            face.Position = 12 + i * 16 + 8;
            BinaryPrimitives.WriteInt32BigEndian(offsetBytes, next);
            face.Write(offsetBytes);
            face.Position = next;
            face.Write(data, (int)ReadUInt32(data, entry + 8), length);
            // Tables start at multiples of 4: a length of 10 advances by 12. The stream fills the
            // gap with zeros at the next write.
            next += length + 3 & ~3;
        }
        return face.ToArray();
    }

    private static uint ReadUInt32(byte[] data, int offset) => BinaryPrimitives.ReadUInt32BigEndian(data.AsSpan(offset));
}
