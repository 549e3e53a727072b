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

/// <summary>Helper functions for the game and its Lua scripts. This file contains the hashing, encoding and string functions.</summary>
public static partial class GameUtil
{
    private const int LzmaPropertiesSize = 5, LzmaHeaderSize = 13;
    private const long MaxDecompressedBytes = 1L << 30;

    private static readonly JsonSerializerSettings _jsonSettings = new() { ReferenceLoopHandling = ReferenceLoopHandling.Ignore };

    /// <summary>Returns the MD5 hash of a string as lowercase hex digits. Bundle names and version lists depend on this format.</summary>
    public static string GetStrMd5(string str) => GetMd5(GetBytes(str));

    public static string CreateLowerMd5(string str) => GetStrMd5(str);

    public static string CreateMd5(string str) => Convert.ToHexString(MD5.HashData(GetBytes(str)));

    public static string GetMd5(ReadOnlySpan<byte> bytes) => Convert.ToHexStringLower(MD5.HashData(bytes));

    public static byte[] GetBytes(string str) => Encoding.UTF8.GetBytes(str);

    /// <summary>Decompresses LZMA data that starts with the encoder properties and the uncompressed size.</summary>
    /// <exception cref="InvalidDataException">The data is corrupted.</exception>
    public static byte[] DeCompressBytesLZMA(ref byte[] bytes)
    {
        if (bytes.Length < LzmaHeaderSize)
            throw new InvalidDataException("The LZMA data has no header.");
        long size = BitConverter.ToInt64(bytes, LzmaPropertiesSize);
        if (size is < 0 or > MaxDecompressedBytes)
            throw new InvalidDataException($"The LZMA data has an invalid uncompressed size: {size} bytes.");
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
            throw new InvalidDataException("The LZMA data is incomplete.");
        return inflated.ToArray();
    }

    /// <summary>Serializes an object to compact JSON. Circular references are omitted.</summary>
    public static string JsonConvertToString(object? data)
    {
        try
        {
            return JsonConvert.SerializeObject(data, Formatting.None, _jsonSettings);
        }
        catch (Exception e)
        {
            Console.WriteLine(e);
            return "";
        }
    }

    /// <param name="data">The object to serialize.</param>
    /// <param name="format">0 for compact, 1 for indented JSON.</param>
    public static string JsonConvertSerializeObject(object? data, int format) => JsonConvert.SerializeObject(data, (Formatting)format);

    public static T? JsonConvertToObj<T>(string content) => JsonConvert.DeserializeObject<T>(content);

    public static object? JsonConvertToObj(string content, Type type) => JsonConvert.DeserializeObject(content, type);

    /// <summary>Replaces placeholders such as {0} in a string with the arguments. If an argument is missing, returns the string unchanged.</summary>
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

    /// <summary>Returns all matches of the pattern in the input, concatenated into one string.</summary>
    public static string InpuRestrictions(string input, string pam) => string.Concat(Regex.Matches(input, pam).Select(match => match.Value));

    /// <summary>Returns the description attribute of an enum member, or its name if it has none.</summary>
    public static string ToDescription(Enum enumeration)
    {
        string name = enumeration.ToString();
        return enumeration.GetType().GetField(name)?.GetCustomAttribute<DescriptionAttribute>()?.Description ?? name;
    }

    public static int GetNeg(int bit) => ~bit;

    /// <summary>Finds a type by name, and loads its assembly if necessary. The namespace can be omitted for types of this project.</summary>
    public static Type? GetType(string? typeDefine)
    {
        if (string.IsNullOrEmpty(typeDefine))
            return null;
        Assembly[] loaded = AppDomain.CurrentDomain.GetAssemblies();
        Type? found = loaded.Where(IsProjectAssembly).Select(assembly => FindTypeByFullOrShortName(assembly, typeDefine)).FirstOrDefault(type => type != null)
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

    /// <summary>Converts a Lua table to a dictionary of strings.</summary>
    public static Dictionary<string, string> TableToDict(LuaTable table)
    {
        var texts = new Dictionary<string, string>();
        foreach (var (key, value) in table)
            texts[LuaStringConverter.ToText(key)] = LuaStringConverter.ToText(value);
        return texts;
    }

    private static bool IsProjectAssembly(Assembly assembly) => assembly.GetName().Name!.StartsWith("Frameward.", StringComparison.Ordinal);

    private static Type? FindTypeByFullOrShortName(Assembly assembly, string name) =>
        assembly.GetType(name) ?? assembly.GetTypes().FirstOrDefault(type => type.IsPublic && type.Name == name);
}
