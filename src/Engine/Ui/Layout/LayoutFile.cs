using System.Text.Json;

namespace Frameward.Engine;

/// <summary>A UI layout from a JSON file.</summary>
/// <remarks>Most of its keys are described in docs/interface.md.</remarks>
[ScriptAccessible]
public sealed class LayoutFile : Prefab
{
    /// <summary>
    /// The definition of an object in the layout file. When the layout is instantiated, the setup actions add and configure the components of the object.
    /// </summary>
    private sealed class ObjectDefinition
    {
        public string Name = "", PrefabPath = "";
        public Action<LayoutBox>? ConfigureBox;
        public Vec3? Rotation, Scale;
        public bool? IsActive;
        public int Layer = -1;
        public readonly List<Action<SceneObject, Groups>> SetupActions = [];
        public List<ObjectDefinition> Children = [];
    }

    /// <summary>The toggle groups of one instance of the layout, keyed by name.</summary>
    private sealed class Groups : Dictionary<string, ToggleGroup>;

    private readonly ObjectDefinition _root;

    private LayoutFile(ObjectDefinition root) => _root = root;

    internal static LayoutFile Read(string path, byte[] data) => new(ReadDefinition(JsonObjectReader.Parse(path, data)));

    protected override SceneObject Build(SceneObject? parent)
    {
        if (_root.Name == "")
            _root.Name = Name;
        return Build(_root, parent, new Groups(), isOverride: false, layer: -1);
    }

    /// <param name="layer">The layer inherited from the nearest ancestor that defines one, or -1 if none does.</param>
    private static SceneObject Build(ObjectDefinition definition, SceneObject? parent, Groups groups, bool isOverride, int layer)
    {
        SceneObject? existing = isOverride ? FindChild(parent!, definition.Name) : null;
        if (definition.PrefabPath != "")
            existing = NestedPrefabs.Instantiate(definition.PrefabPath, parent);
        SceneObject o = existing ?? new SceneObject(definition.Name, parent);
        if (definition.Name != "")
            o.Name = definition.Name;
        definition.ConfigureBox?.Invoke(o.GetOrAdd<LayoutBox>());
        o.EulerAngles = definition.Rotation ?? o.EulerAngles;
        o.Scale = definition.Scale ?? o.Scale;
        if (definition.Layer >= 0)
            layer = definition.Layer;
        if (layer >= 0 || o.Layer == 0)
            o.SetLayer(layer >= 0 ? layer : Layers.GetOrAddIndex("UI"), includeChildren: true);
        foreach (ObjectDefinition child in definition.Children)
            Build(child, o, groups, isOverride: existing != null, layer);
        foreach (Action<SceneObject, Groups> setup in definition.SetupActions)
            setup(o, groups);
        o.Active = definition.IsActive ?? o.Active;
        return o;
    }

    private static SceneObject? FindChild(SceneObject parent, string name)
    {
        foreach (SceneObject child in parent.Children)
        {
            if (child.Name == name)
                return child;
        }
        return null;
    }

    private static ObjectDefinition ReadDefinition(JsonObjectReader data)
    {
        var definition = new ObjectDefinition
        {
            Name = data.GetString("name"),
            PrefabPath = data.GetAssetPath<Prefab>("use"),
            ConfigureBox = ReadBoxConfigurator(data),
            Rotation = data.GetFloats("turn") switch
            {
                null => null,
                [var z] => new(0, 0, z),
                [var x, var y, var z, ..] => new(x, y, z),
                _ => throw data.CreateError("turn", "one or three angles are expected")
            },
            Scale = data.GetFloats("scale") switch { null => null, [var all] => Vec3.One * all, [var x, var y, ..] => new(x, y, 1), _ => null },
            IsActive = data.Contains("off") ? !data.GetBool("off") : null,
            Layer = data.Contains("layer") ? Layers.GetOrAddIndex(data.GetString("layer")) : -1,
        };
        ReadVisuals(data, definition);
        ReadControls(data, definition);
        ReadLayoutComponents(data, definition);
        foreach (JsonObjectReader component in data.GetObjects("add"))
        {
            Action<SceneObject> add = SceneFile.ReadComponentSetup(component);
            definition.SetupActions.Add((o, _) => add(o));
        }
        foreach (JsonObjectReader child in data.GetObjects("children"))
            definition.Children.Add(ReadDefinition(child));
        data.WarnAboutUnreadKeys();
        return definition;
    }

    private static Action<LayoutBox> ReadBoxConfigurator(JsonObjectReader data)
    {
        Vec2? anchor = ReadRelativePosition(data, "pin"), pivot = ReadRelativePosition(data, "own"), offset = ReadPair(data, "at"), size = ReadSize(data);
        Insets? fill = ReadInsets(data, "fill");
        return box =>
        {
            box.Anchor = anchor ?? box.Anchor;
            if (pivot is { } point)
                box.Pivot = point;
            box.Offset = offset ?? box.Offset;
            box.Size = size ?? box.Size;
            box.Insets = fill ?? box.Insets;
        };
    }

    /// <summary>
    /// Reads the image or polygon of an object, and its text. If the object has an image, the colour applies only to the image and not to the text.
    /// </summary>
    private static void ReadVisuals(JsonObjectReader data, ObjectDefinition definition)
    {
        Color[] colors = data.GetColors("color");
        Color? topColor = colors.Length > 0 ? colors[0] : null, bottomColor = colors.Length > 1 ? colors[1] : null;
        float? line = ReadOptionalFloat(data, "line");
        bool hasText = data.Contains("text") || data.Contains("field") || data.Contains("choice") || data.Contains("font") || data.Contains("align");
        if (data.GetFloatArrays("figure", 2) is { } points)
        {
            if (points.Length is < 3 or > ShapeRenderer.MaxVertices)
                throw data.CreateError("figure", $"3 to {ShapeRenderer.MaxVertices} points are expected");
            Vec2[] corners = [.. points.Select(p => new Vec2(p[0], p[1]))];
            definition.SetupActions.Add((o, _) => o.GetOrAdd<Polygon>().Points = corners);
            definition.SetupActions.Add((o, _) =>
            {
                Polygon figure = o.Get<Polygon>()!;
                (figure.Color, figure.BottomColor, figure.LineWidth) = (topColor ?? figure.Color, topColor == null ? figure.BottomColor
                    : bottomColor, line ?? figure.LineWidth);
            });
        }
        else if (data.Contains("sprite") || data.Contains("round") || data.Contains("slant") || data.Contains("bar") || data.Contains("amount")
            || topColor != null && !hasText)
        {
            definition.SetupActions.Add(ReadImageSetup(data, topColor, bottomColor, line));
            topColor = null;
        }
        if (hasText)
            definition.SetupActions.Add(ReadLabelSetup(data, topColor, bottomColor));
    }

    private static Action<SceneObject, Groups> ReadImageSetup(JsonObjectReader data, Color? topColor, Color? bottomColor, float? line)
    {
        string sprite = data.GetAssetPath<Sprite>("sprite");
        bool? isEllipse = data.Contains("round") ? data.GetBool("round") : null, touchable = data.Contains("touchable") ? data.GetBool("touchable") : null;
        float? skew = ReadOptionalFloat(data, "slant"), amount = ReadOptionalFloat(data, "amount");
        FillMode? fillDirection = data.Contains("bar") ? ReadEnum<FillMode>(data, "bar") : null;
        Color? lossColor = data.Contains("lost") ? data.GetColor("lost", default) : null;
        return (o, _) =>
        {
            // If the object already has a polygon, apply the colours to it instead of adding an image.
            if (o.Get<Polygon>() is { } figure && sprite == "")
            {
                (figure.Color, figure.BottomColor) = (topColor ?? figure.Color, topColor == null ? figure.BottomColor : bottomColor);
                return;
            }
            Image picture = o.GetOrAdd<Image>();
            if (sprite != "")
                picture.Sprite = Assets.LoadReferencedAsset<Sprite>(sprite);
            (picture.Color, picture.BottomColor) = (topColor ?? picture.Color, topColor == null ? picture.BottomColor : bottomColor);
            (picture.IsEllipse, picture.BlockPointerInput) = (isEllipse ?? picture.IsEllipse, touchable ?? picture.BlockPointerInput);
            (picture.Skew, picture.LineWidth) = (skew ?? picture.Skew, line ?? picture.LineWidth);
            (picture.FillMode, picture.TrailingFillColor) = (fillDirection ?? picture.FillMode, lossColor ?? picture.TrailingFillColor);
            picture.SetFillImmediately(amount ?? picture.FillAmount);
        };
    }

    private static Action<SceneObject, Groups> ReadLabelSetup(JsonObjectReader data, Color? topColor, Color? bottomColor)
    {
        string? text = data.Contains("text") ? data.GetString("text") : null;
        float? font = ReadOptionalFloat(data, "font"), outline = ReadOptionalFloat(data, "outline"), indent = ReadOptionalFloat(data, "indent");
        Vec2? align = ReadRelativePosition(data, "align");
        Typeface? face = data.Contains("face") ? ReadEnum<Typeface>(data, "face") : null;
        Color? edge = data.Contains("edge") ? data.GetColor("edge", default) : null;
        bool? wrap = data.Contains("wrap") ? data.GetBool("wrap") : null;
        return (o, _) =>
        {
            Label label = o.GetOrAdd<Label>();
            (label.Text, label.Size, label.Typeface) = (text ?? label.Text, font ?? label.Size, face ?? label.Typeface);
            (label.Color, label.BottomColor) = (topColor ?? label.Color, topColor == null ? label.BottomColor : bottomColor);
            label.HorizontalPadding = indent ?? label.HorizontalPadding;
            (label.Alignment, label.OutlineWidth, label.OutlineColor, label.Wrap) = (align ?? label.Alignment, outline ?? label.OutlineWidth, edge
                ?? label.OutlineColor, wrap ?? label.Wrap);
        };
    }

    private static void ReadControls(JsonObjectReader data, ObjectDefinition definition)
    {
        bool? usable = data.Contains("usable") ? data.GetBool("usable") : null;
        if (data.Contains("button") && data.GetBool("button") || data.Contains("key"))
        {
            Key? key = data.Contains("key") ? Keys.TryParse(data.GetString("key"), out Key known) ? known
                : throw data.CreateError("key", $"there is no key \"{data.GetString("key")}\" on the keyboard") : null;
            definition.SetupActions.Add((o, _) => o.GetOrAdd<Button>().Key = key ?? o.Get<Button>()!.Key);
        }
        if (data.Contains("toggle"))
        {
            bool on = data.GetBool("toggle");
            string group = data.GetString("group");
            definition.SetupActions.Add((o, groups) =>
            {
                Toggle toggle = o.GetOrAdd<Toggle>();
                if (group != "")
                    toggle.Group = groups.TryGetValue(group, out ToggleGroup? known) ? known : groups[group] = new ToggleGroup();
                toggle.SetWithoutSignal(on);
            });
        }
        if (data.GetFloats("slider", 3) is { } range)
        {
            bool whole = data.GetBool("whole");
            definition.SetupActions.Add((o, _) =>
            {
                Slider slider = o.GetOrAdd<Slider>();
                (slider.Min, slider.Max, slider.IntegersOnly) = (range[0], range[1], whole);
                slider.SetWithoutSignal(range[2]);
            });
        }
        if (data.Contains("choice"))
        {
            string[] options = data.GetStrings("choice");
            definition.SetupActions.Add((o, _) => o.GetOrAdd<Dropdown>().Options = [.. options]);
        }
        if (data.Contains("field"))
        {
            (string placeholder, int maxLength) = (data.GetString("field"), data.GetInt("most"));
            definition.SetupActions.Add((o, _) => (o.GetOrAdd<TextField>().Placeholder, o.Get<TextField>()!.MaxLength) = (placeholder, maxLength));
        }
        if (data.GetBool("touch"))
            definition.SetupActions.Add((o, _) => o.GetOrAdd<PointerEvents>());
        if (data.Contains("stick"))
        {
            (float radius, string keys) = (data.GetFloat("stick"), data.GetString("keys"));
            definition.SetupActions.Add((o, _) => (o.GetOrAdd<Joystick>().Radius, o.Get<Joystick>()!.Keys) = (radius, keys));
        }
        if (usable is { } use)
        {
            definition.SetupActions.Add((o, _) =>
            {
                if (o.Get<Control>() is { } control)
                    control.Interactable = use;
                else
                    o.GetOrAdd<UiGroup>().Interactable = use;
            });
        }
    }

    private static void ReadLayoutComponents(JsonObjectReader data, ObjectDefinition definition)
    {
        if (data.GetBool("clip"))
            definition.SetupActions.Add((o, _) => o.GetOrAdd<ClipArea>());
        if (data.GetBool("panel"))
            definition.SetupActions.Add((o, _) => o.GetOrAdd<LayoutObstacle>());
        if (data.Contains("yields"))
        {
            ObstacleAvoidanceDirection to = ReadEnum<ObstacleAvoidanceDirection>(data, "yields");
            definition.SetupActions.Add((o, _) => o.GetOrAdd<ObstacleAvoider>().Direction = to);
        }
        if (data.GetBool("scroll"))
            definition.SetupActions.Add((o, _) => o.GetOrAdd<ScrollArea>());
        if (ReadSpacing(data, "rows") is { } rowGap)
        {
            int columns = data.GetInt("columns", 1);
            definition.SetupActions.Add((o, _) => (o.GetOrAdd<ScrollList>().Spacing, o.Get<ScrollList>()!.Columns) = (rowGap, columns));
        }
        foreach (string key in (string[])["alpha", "amount"])
            if (ReadOptionalFloat(data, key) is > 1 and var number)
                data.AddWarning(key, $"a value from 0 to 1 is expected here, not {number}");
        if (ReadOptionalFloat(data, "alpha") is { } alpha)
            definition.SetupActions.Add((o, _) => o.GetOrAdd<UiGroup>().Alpha = alpha);
        foreach (StackMode kind in Enum.GetValues<StackMode>())
        {
            if (ReadSpacing(data, kind.ToString().ToLowerInvariant()) is not { } gap)
                continue;
            Insets inside = ReadInsets(data, "inside") ?? new Insets(0);
            definition.SetupActions.Add((o, _) =>
            {
                StackLayout stack = o.GetOrAdd<StackLayout>();
                (stack.Mode, stack.Spacing, stack.Padding) = (kind, gap, inside);
            });
        }
    }

    /// <summary>Reads a relative position in a rectangle, given as words such as "top left" or as two fractions.</summary>
    private static Vec2? ReadRelativePosition(JsonObjectReader data, string key)
    {
        if (!data.TryGetValue(key, out JsonElement value))
            return null;
        if (value.ValueKind != JsonValueKind.String)
            return ReadPair(data, key);
        float x = 0.5f, y = 0.5f;
        foreach (string word in value.GetString()!.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            (x, y) = word switch
            {
                "left" => (0, y),
                "right" => (1, y),
                "bottom" => (x, 0),
                "top" => (x, 1),
                "center" => (x, y),
                _ => throw data.CreateError(key, $"\"{word}\" is not one of left, right, top, bottom, center"),
            };
        }
        return new(x, y);
    }

    private static Vec2? ReadPair(JsonObjectReader data, string key) => data.GetFloats(key, 2) is { } v ? new Vec2(v[0], v[1]) : null;

    /// <summary>Reads a size as [width, height]. If the width or height is null, it is fitted to the content.</summary>
    private static Vec2? ReadSize(JsonObjectReader data)
    {
        float?[]? sides = ReadNullableFloats(data, "size", 2);
        return sides == null ? null : new Vec2(sides[0] ?? LayoutBox.Auto, sides[1] ?? LayoutBox.Auto);
    }

    /// <summary>
    /// Reads insets from an array [left, bottom, right, top] or from a single number for all edges. The value <c>true</c> means the same as 0. If an array
    /// element is null, the box is not attached to that edge.
    /// </summary>
    private static Insets? ReadInsets(JsonObjectReader data, string key)
    {
        if (!data.TryGetValue(key, out JsonElement value) || value.ValueKind == JsonValueKind.False)
            return null;
        if (value.ValueKind == JsonValueKind.True)
            return new Insets(0);
        if (value.ValueKind == JsonValueKind.Number)
            return new Insets(data.GetFloat(key));
        float?[] sides = ReadNullableFloats(data, key, 4)!;
        return new Insets(sides[0], sides[1], sides[2], sides[3]);
    }

    private static float?[]? ReadNullableFloats(JsonObjectReader data, string key, int count)
    {
        if (!data.TryGetValue(key, out JsonElement value))
            return null;
        if (value.ValueKind != JsonValueKind.Array || value.GetArrayLength() != count)
            throw data.CreateError(key, $"{count} numbers are expected");
        return [.. value.EnumerateArray().Select(v => v.ValueKind switch
        {
            JsonValueKind.Null => (float?)null,
            JsonValueKind.Number when float.IsFinite(v.GetSingle()) => v.GetSingle(),
            _ => throw data.CreateError(key, "only numbers and null are expected"),
        })];
    }

    private static float? ReadOptionalFloat(JsonObjectReader data, string key) => data.Contains(key) ? data.GetFloat(key) : null;

    /// <summary>Reads a spacing value: either a number, or <c>true</c>, which means 0.</summary>
    private static float? ReadSpacing(JsonObjectReader data, string key) =>
        data.TryGetValue(key, out JsonElement value) && value.ValueKind == JsonValueKind.True ? 0 : ReadOptionalFloat(data, key);

    private static T ReadEnum<T>(JsonObjectReader data, string key) where T : struct, Enum =>
        Enum.TryParse(data.GetString(key), ignoreCase: true, out T value) && Enum.IsDefined(value)
            ? value
            : throw data.CreateError(key, $"one of {string.Join(", ", Enum.GetNames<T>()).ToLowerInvariant()} is expected");
}
