using Frameward.Game.Config.Database;
using Frameward.Game.LevelFiles;
using Frameward.Game.SkillFiles;
using Google.Protobuf;
using MessagePack;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Frameward.Game.Config;

/// <summary>
/// Reads files with a single record, such as a scene or a skill timeline. JSON keys are not case-sensitive, and unknown keys are ignored. Missing and null
/// fields keep their default values.
/// </summary>
public static class RecordFile
{
    internal static readonly JsonSerializerSettings JsonSettings = new()
    {
        NullValueHandling = NullValueHandling.Ignore,
        DateParseHandling = DateParseHandling.None, // keeps strings that look like dates
        Converters = { new LevelSceneEntityJsonConverter(), new SkillActionJsonConverter() },
    };

    /// <exception cref="JsonException">The text is not a valid record.</exception>
    public static T Read<T>(string text) where T : class
    {
        var record = (T?)Parse(text, typeof(T)) ?? throw new JsonSerializationException($"The text is not a valid {typeof(T).Name}");
        return RecordValidator.ApplyDefaultsAndValidate(record) is [var error, ..] ? throw new JsonSerializationException($"{error.Path}: {error.Text}")
            : record;
    }

    /// <exception cref="MessagePackSerializationException">The data is not a valid record.</exception>
    public static T Read<T>(ReadOnlyMemory<byte> bytes) where T : class
    {
        var record = RecordCodec.Read<T?>(bytes) ?? throw new MessagePackSerializationException($"The data is not a valid {typeof(T).Name}");
        return RecordValidator.ApplyDefaultsAndValidate(record) is [var error, ..]
            ? throw new MessagePackSerializationException($"{error.Path}: {error.Text}") : record;
    }

    /// <summary>Reads a Protobuf message from JSON, with comments allowed.</summary>
    /// <exception cref="InvalidDataException">The text is not a valid message.</exception>
    public static T ReadMessage<T>(string text) where T : IMessage, new()
    {
        try
        {
            using var reader = new JsonTextReader(new StringReader(text)) { DateParseHandling = DateParseHandling.None };
            return JsonParser.Default.Parse<T>(JObject.Load(reader).ToString(Formatting.None));
        }
        catch (Exception e) when (e is JsonException or InvalidJsonException or InvalidProtocolBufferException)
        {
            throw new InvalidDataException(e.Message, e);
        }
    }

    /// <summary>Reads a record without validating its values.</summary>
    /// <exception cref="JsonException">The text is not valid JSON or does not match the record class.</exception>
    internal static object? Parse(string text, Type type)
    {
        try
        {
            return JsonConvert.DeserializeObject(text, type, JsonSettings);
        }
        catch (Exception e) when (e is not JsonException) // thrown by the JSON library for grids with uneven rows and for integers above 64 bits
        {
            throw new JsonSerializationException(e.Message, e);
        }
    }
}
