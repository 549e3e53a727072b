using Frameward.Game.Config.Database;
using Frameward.Game.LevelFiles;
using Frameward.Game.SkillFiles;
using Google.Protobuf;
using MessagePack;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Frameward.Game.Config;

/// <summary>
/// Reads files that hold a single record: scenes, rooms and skill actions. In JSON, keys match their members exactly, else ignoring
/// case; unknown ones are ignored; a key that is missing or null leaves the default.
/// </summary>
public static class RecordFile
{
    internal static readonly JsonSerializerSettings Settings = new()
    {
        NullValueHandling = NullValueHandling.Ignore,
        DateParseHandling = DateParseHandling.None, // a text that looks like a date stays as it stands
        Converters = { new LevelSceneEntityJsonConverter(), new SkillActionJsonConverter() },
    };

    /// <exception cref="JsonException">The text holds no such record, or one that would fail its readers.</exception>
    public static T Read<T>(string text) where T : class
    {
        var record = (T?)Parse(text, typeof(T)) ?? throw new JsonSerializationException($"The text holds no {typeof(T).Name}");
        return RecordValidator.Check(record) is [var error, ..] ? throw new JsonSerializationException($"{error.Path}: {error.Text}") : record;
    }

    /// <exception cref="MessagePackSerializationException">The bytes hold no such record, or one that would fail its readers.</exception>
    public static T Read<T>(ReadOnlyMemory<byte> bytes) where T : class
    {
        var record = RecordCodec.Read<T?>(bytes) ?? throw new MessagePackSerializationException($"The bytes hold no {typeof(T).Name}");
        return RecordValidator.Check(record) is [var error, ..] ? throw new MessagePackSerializationException($"{error.Path}: {error.Text}") : record;
    }

    /// <summary>A message of the protocol from its strict JSON form, which may hold comments like all content.</summary>
    /// <exception cref="InvalidDataException">The text is no such message.</exception>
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

    /// <summary>The record as the text says it, not yet checked for what its readers count on.</summary>
    /// <exception cref="JsonException">The text holds no such record.</exception>
    internal static object? Parse(string text, Type type)
    {
        try
        {
            return JsonConvert.DeserializeObject(text, type, Settings);
        }
        catch (Exception e) when (e is not JsonException) // so the library tells of grids with uneven rows and of numbers beyond 64 bits
        {
            throw new JsonSerializationException(e.Message, e);
        }
    }
}
