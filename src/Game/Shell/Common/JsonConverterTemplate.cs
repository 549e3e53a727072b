using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Frameward.Game.Shell.Common;

/// <summary>Tells which class a JSON object becomes, for those who check a file without reading it.</summary>
public interface IJsonTypeResolver
{
    bool CanResolve(Type objectType);
    Type? ResolveType(Type objectType, JObject json);
}

/// <summary>
/// The base of converters that choose a record's class by what its JSON object holds. The new record is then filled by the
/// ordinary rules, so that keys without a value keep its defaults. Writing is left to the ordinary rules altogether.
/// </summary>
public abstract class JsonConverterTemplate<T> : JsonConverter, IJsonTypeResolver where T : class
{
    public override bool CanWrite => false;

    public override bool CanConvert(Type objectType) => typeof(T).IsAssignableFrom(objectType);

    public override object? ReadJson(JsonReader reader, Type objectType, object? existingValue, JsonSerializer serializer)
    {
        if (reader.TokenType == JsonToken.Null)
            return null;
        var json = JObject.Load(reader);
        T? record = Create(objectType, json);
        if (record == null)
            return null;
        using var members = json.CreateReader();
        serializer.Populate(members, record);
        return record;
    }

    public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer) => serializer.Serialize(writer, value);

    public bool CanResolve(Type objectType) => CanConvert(objectType);

    public Type? ResolveType(Type objectType, JObject json) => Create(objectType, json)?.GetType();

    /// <summary>The empty record for a JSON object, or null when there is no class for it.</summary>
    protected abstract T? Create(Type objectType, JObject json);
}
