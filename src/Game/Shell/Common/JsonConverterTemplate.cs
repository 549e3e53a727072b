using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Frameward.Game.Shell.Common;

/// <summary>Determines the class of a JSON object without deserializing it. Used to check content files.</summary>
public interface IJsonTypeResolver
{
    bool CanResolve(Type objectType);
    Type? ResolveType(Type objectType, JObject json);
}

/// <summary>Base class for JSON converters that choose an object's class based on its content.</summary>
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

    /// <summary>Creates an empty instance of the class that matches the JSON object, or returns null if no class matches.</summary>
    protected abstract T? Create(Type objectType, JObject json);
}
