namespace Frameward.Game.Battle.Levels.SceneFile;

/// <summary>
/// Reads the JSON files of levels. Keys match their members exactly, else ignoring case; unknown ones are ignored; a key that is
/// missing or null leaves the default.
/// </summary>
internal static class LevelFile
{
    private static readonly JsonSerializerSettings s_Settings = new()
    {
        NullValueHandling = NullValueHandling.Ignore,
        Converters = { new LevelSceneEntityJsonConverter(), new NumbersConverter() },
    };

    public static T Read<T>(string text) where T : class =>
        JsonConvert.DeserializeObject<T>(text, s_Settings) ?? throw new JsonSerializationException($"The text holds no {typeof(T).Name}");

    /// <summary>Points, sizes and colours have a default of their length: a shorter list in the file would fail whoever reads it.</summary>
    private sealed class NumbersConverter : JsonConverter<float[]>
    {
        public override bool CanWrite => false;

        public override float[]? ReadJson(JsonReader reader, Type type, float[]? existing, bool hasExisting, JsonSerializer serializer)
        {
            if (reader.TokenType == JsonToken.Null) return existing;
            string path = reader.Path;
            var numbers = serializer.Deserialize<List<float>>(reader)!;
            if (numbers.Count < existing?.Length) throw new JsonSerializationException($"{path} holds {numbers.Count} numbers of {existing.Length}");
            return [.. numbers];
        }

        public override void WriteJson(JsonWriter writer, float[]? value, JsonSerializer serializer) => throw new NotSupportedException();
    }
}
