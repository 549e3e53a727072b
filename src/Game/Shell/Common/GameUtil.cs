using System.ComponentModel;
using System.Reflection;
using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;
using Frameward.Game.Shell.LuaHost;
using Newtonsoft.Json;
using SharpCompress.Common;
using SharpCompress.Compressors.LZMA;
using LuaTable = Lua.LuaTable;

namespace Frameward.Game.Shell.Common;

/// <summary>
/// What the system and the Lua scripts both need: digests, encodings and texts here; folders, clocks, screen and
/// configuration in the other files.
/// </summary>
public static partial class GameUtil
{
    private const int LzmaPropertiesSize = 5, LzmaHeaderSize = 13;
    private const long MaxInflatedBytes = 1L << 30;

    private static readonly JsonSerializerSettings _ignoreLoopsSettings = new() { ReferenceLoopHandling = ReferenceLoopHandling.Ignore };

    /// <summary>MD5 of the UTF-8 bytes as 32 lower-case digits. Checksums, bundle names and version lists rely on this form.</summary>
    public static string GetStrMd5(string str) => GetMd5(GetBytes(str));

    public static string CreateLowerMd5(string str) => GetStrMd5(str);

    public static string CreateMd5(string str) => Convert.ToHexString(MD5.HashData(GetBytes(str)));

    public static string GetMd5(ReadOnlySpan<byte> bytes) => Convert.ToHexStringLower(MD5.HashData(bytes));

    public static byte[] GetBytes(string str) => Encoding.UTF8.GetBytes(str);

    /// <summary>Inflates data that begins with the coder's properties and the size of the result.</summary>
    /// <exception cref="InvalidDataException">The data is damaged.</exception>
    public static byte[] DeCompressBytesLZMA(ref byte[] bytes)
    {
        if (bytes.Length < LzmaHeaderSize)
            throw new InvalidDataException("The LZMA data has no header.");
        long size = BitConverter.ToInt64(bytes, LzmaPropertiesSize);
        if (size is < 0 or > MaxInflatedBytes)
            throw new InvalidDataException($"The LZMA data claims to hold {size} bytes.");
        if (size == 0)
            return [];
        using var inflated = new MemoryStream();
        try
        {
            using var packed = new MemoryStream(bytes, LzmaHeaderSize, bytes.Length - LzmaHeaderSize, writable: false);
            using var stream = LzmaStream.Create(bytes[..LzmaPropertiesSize], packed, packed.Length, size);
            stream.CopyTo(inflated);
        }
        catch (SharpCompressException e)
        {
            throw new InvalidDataException("The LZMA data is damaged.", e);
        }
        if (inflated.Length != size)
            throw new InvalidDataException("The LZMA data is cut off.");
        return inflated.ToArray();
    }

    /// <summary>Compact JSON. What leads back into an object being written is left out.</summary>
    public static string JsonConvertToString(object? data)
    {
        try
        {
            return JsonConvert.SerializeObject(data, Formatting.None, _ignoreLoopsSettings);
        }
        catch (Exception e)
        {
            Console.WriteLine(e);
            return "";
        }
    }

    /// <param name="data">What is written.</param>
    /// <param name="format">0 compact, 1 indented.</param>
    public static string JsonConvertSerializeObject(object? data, int format) => JsonConvert.SerializeObject(data, (Formatting)format);

    public static T? JsonConvertToObj<T>(string content) => JsonConvert.DeserializeObject<T>(content);

    public static object? JsonConvertToObj(string content, Type type) => JsonConvert.DeserializeObject(content, type);

    /// <summary>Fills in the placeholders of a text. One that cannot be filled stays as it is.</summary>
    public static string FormatLanguageText(string locallan, params object?[]? args)
    {
        if (args == null || args.Length == 0)
            return locallan;
        try
        {
            return string.Format(locallan, args);
        }
        catch (FormatException e)
        {
            GameLog.LogError(e);
            return locallan;
        }
    }

    public static string Join(string format, int[] array) => string.Join(format, array);

    /// <summary>Only what matches a pattern remains.</summary>
    public static string InpuRestrictions(string input, string pam) => string.Concat(Regex.Matches(input, pam).Select(match => match.Value));

    /// <summary>The description that an enumeration member carries, else its name.</summary>
    public static string ToDescription(Enum enumeration)
    {
        string name = enumeration.ToString();
        return enumeration.GetType().GetField(name)?.GetCustomAttribute<DescriptionAttribute>()?.Description ?? name;
    }

    public static int GetNeg(int bit) => ~bit;

    /// <summary>A type by its name; our own need no namespace. Another module is loaded when the name begins with it.</summary>
    public static Type? GetType(string? typeDefine)
    {
        if (string.IsNullOrEmpty(typeDefine))
            return null;
        Assembly[] loaded = AppDomain.CurrentDomain.GetAssemblies();
        Type? found = loaded.Where(IsProjectAssembly).Select(assembly => FindProjectType(assembly, typeDefine)).FirstOrDefault(type => type != null)
            ?? loaded.Select(assembly => assembly.GetType(typeDefine)).FirstOrDefault(type => type != null);
        int dot = typeDefine.IndexOf('.');
        if (found != null || dot <= 0)
            return found;
        try
        {
            return Assembly.Load(typeDefine[..dot]).GetType(typeDefine);
        }
        catch (Exception e) when (e is IOException or BadImageFormatException or ArgumentException)
        {
            return null;
        }
    }

    /// <summary>The texts of a Lua table's keys and values.</summary>
    public static Dictionary<string, string> TableToDict(LuaTable table)
    {
        var texts = new Dictionary<string, string>();
        foreach (var (key, value) in table)
            texts[LuaText.ToText(key)] = LuaText.ToText(value);
        return texts;
    }

    private static bool IsProjectAssembly(Assembly assembly) => assembly.GetName().Name!.StartsWith("Frameward.", StringComparison.Ordinal);

    private static Type? FindProjectType(Assembly assembly, string name) =>
        assembly.GetType(name) ?? assembly.GetTypes().FirstOrDefault(type => type.IsPublic && type.Name == name);
}
