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

    internal static LayoutFile Read(string path, byte[] data) => new(ReadDefinition(JsonObjectReader.Parse(path, data), canOverride: false));

    protected override SceneObject Build(SceneObject? parent)
    {
        if (_root.Name == "")
            _root.Name = Name;
        return Build(_root, parent, new Groups(), copiedSiblings: [], layer: -1);
    }

    /// <param name="copiedSiblings">The children that the parent has copied from another layout. A definition with the name of one of them overrides it.</param>
    /// <param name="layer">The layer inherited from the nearest ancestor that defines one, or -1 if none does.</param>
    private static SceneObject Build(ObjectDefinition definition, SceneObject? parent, Groups groups, SceneObject[] copiedSiblings, int layer)
    {
        SceneObject? existing = definition.Name == "" ? null : Array.Find(copiedSiblings, sibling => sibling.Name == definition.Name);
        if (definition.PrefabPath != "")
            existing = InstantiatePrefab(definition.PrefabPath, parent, existing);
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
        SceneObject[] copiedChildren = existing == null || definition.Children.Count == 0 ? [] : [.. existing.Children];
        foreach (ObjectDefinition child in definition.Children)
            Build(child, o, groups, copiedChildren, layer);
        foreach (Action<SceneObject, Groups> setup in definition.SetupActions)
            setup(o, groups);
        o.Active = definition.IsActive ?? o.Active;
        return o;
    }

    /// <summary>Creates a copy of another layout. If it replaces an existing object, it takes the place of that object among the children.</summary>
    private static SceneObject? InstantiatePrefab(string path, SceneObject? parent, SceneObject? replaced)
    {
        SceneObject? created = NestedPrefabs.Instantiate(path, parent);
        if (created == null || replaced == null)
            return created;
        created.SetParent(parent, index: parent!.Children.ToList().IndexOf(replaced));
        replaced.DestroyNow();
        return created;
    }

    /// <param name="data">The definition in the file.</param>
    /// <param name="canOverride">
    /// Whether the object may already exist, because it belongs to a copy of another layout. Then keys such as "wrap" can change its existing components.
    /// </param>
    private static ObjectDefinition ReadDefinition(JsonObjectReader data, bool canOverride)
    {
        canOverride |= data.Contains("use");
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
        ReadVisuals(data, definition, canOverride);
        ReadControls(data, definition, canOverride);
        ReadLayoutComponents(data, definition);
        foreach (JsonObjectReader component in data.GetObjects("add"))
        {
            Action<SceneObject> add = SceneFile.ReadComponentSetup(component);
            definition.SetupActions.Add((o, _) => add(o));
        }
        foreach (JsonObjectReader child in data.GetObjects("children"))
            definition.Children.Add(ReadDefinition(child, canOverride));
        data.WarnAboutUnreadKeys();
        return definition;
    }

    private static Action<LayoutBox> ReadBoxConfigurator(JsonObjectReader data)
    {
        Vec2? anchor = ReadRelativePosition(data, "pin"), pivot = ReadRelativePosition(data, "own"), offset = ReadPair(data, "at"), size = ReadSize(data);
        Insets? fill = ReadInsets(data, "fill");
        bool removesFill = data.TryGetValue("fill", out JsonElement value) && value.ValueKind == JsonValueKind.False;
        return box =>
        {
            box.Anchor = anchor ?? box.Anchor;
            if (pivot is { } point)
                box.Pivot = point;
            box.Offset = offset ?? box.Offset;
            box.Size = size ?? box.Size;
            box.Insets = removesFill ? null : fill ?? box.Insets;
        };
    }

    /// <summary>
    /// Reads the image or polygon of an object, and its text. If the object has an image, the colour applies only to the image and not to the text.
    /// </summary>
    private static void ReadVisuals(JsonObjectReader data, ObjectDefinition definition, bool canOverride)
    {
        Color[] colors = data.GetColors("color");
        (Color Top, Color? Bottom)? color = colors.Length == 0 ? null : (colors[0], colors.Length > 1 ? colors[1] : null);
        float? line = ReadOptionalFloat(data, "line");
        bool hasText = ContainsAny(data, "text", "field", "choice", "font", "align"), hasImage = ContainsAny(data, "sprite", "round", "slant", "bar", "amount");
        if (data.GetFloatArrays("figure", 2) is { } points)
        {
            if (points.Length is < 3 or > ShapeRenderer.MaxVertices)
                throw data.CreateError("figure", $"3 to {ShapeRenderer.MaxVertices} points are expected");
            Vec2[] corners = [.. points.Select(p => new Vec2(p[0], p[1]))];
            definition.SetupActions.Add((o, _) =>
            {
                o.GetOrAdd<Polygon>().Points = corners;
                SetPolygonStyle(o.Get<Polygon>()!, color, line);
            });
        }
        else if (hasImage || color != null && !hasText || canOverride && ContainsAny(data, "line", "touchable", "lost"))
        {
            definition.SetupActions.Add(ReadImageSetup(data, hasImage, hasImage || !hasText ? color : null, line));
            if (hasImage)
                color = null;
        }
        if (hasText || canOverride && ContainsAny(data, "face", "outline", "edge", "wrap", "indent"))
            definition.SetupActions.Add(ReadLabelSetup(data, hasText, hasText ? color : null));
    }

    private static bool ContainsAny(JsonObjectReader data, params ReadOnlySpan<string> keys)
    {
        foreach (string key in keys)
        {
            if (data.Contains(key))
                return true;
        }
        return false;
    }

    private static void SetPolygonStyle(Polygon polygon, (Color Top, Color? Bottom)? color, float? line)
    {
        if (color is { } c)
            (polygon.Color, polygon.BottomColor) = c;
        polygon.LineWidth = line ?? polygon.LineWidth;
    }

    /// <param name="data">The definition in the file.</param>
    /// <param name="addsImage">Whether to add an image if the object has none. If false, the settings apply to the existing polygon, image or text.</param>
    /// <param name="color">The colours at the top and at the bottom, or null to keep them. An object without visible components becomes a rectangle.</param>
    /// <param name="line">The outline width, or null to keep it.</param>
    private static Action<SceneObject, Groups> ReadImageSetup(JsonObjectReader data, bool addsImage, (Color Top, Color? Bottom)? color, float? line)
    {
        string sprite = data.GetAssetPath<Sprite>("sprite");
        bool? isEllipse = ReadOptionalBool(data, "round"), touchable = ReadOptionalBool(data, "touchable");
        float? skew = ReadOptionalFloat(data, "slant"), amount = ReadOptionalFloat(data, "amount");
        FillMode? fillDirection = data.Contains("bar") ? ReadEnum<FillMode>(data, "bar") : null;
        Color? lossColor = data.Contains("lost") ? data.GetColor("lost", default) : null;
        return (o, _) =>
        {
            if (o.Get<Polygon>() is { } polygon && sprite == "")
            {
                SetPolygonStyle(polygon, color, line);
                return;
            }
            Label? label = o.Get<Label>();
            if ((addsImage || color != null && label == null ? o.GetOrAdd<Image>() : o.Get<Image>()) is not { } image)
            {
                if (label != null && color is { } textColor)
                    (label.Color, label.BottomColor) = textColor;
                return;
            }
            if (sprite != "")
                image.Sprite = Assets.LoadReferencedAsset<Sprite>(sprite);
            if (color is { } imageColor)
                (image.Color, image.BottomColor) = imageColor;
            (image.IsEllipse, image.BlockPointerInput) = (isEllipse ?? image.IsEllipse, touchable ?? image.BlockPointerInput);
            (image.Skew, image.LineWidth) = (skew ?? image.Skew, line ?? image.LineWidth);
            (image.FillMode, image.TrailingFillColor) = (fillDirection ?? image.FillMode, lossColor ?? image.TrailingFillColor);
            image.SetFillImmediately(amount ?? image.FillAmount);
        };
    }

    /// <param name="data">The definition in the file.</param>
    /// <param name="addsLabel">Whether to add a text if the object has none. If false, the settings only apply to an existing text.</param>
    /// <param name="color">The colours at the top and at the bottom, or null to keep them. If the object has an image, they apply to the image.</param>
    private static Action<SceneObject, Groups> ReadLabelSetup(JsonObjectReader data, bool addsLabel, (Color Top, Color? Bottom)? color)
    {
        string? text = data.Contains("text") ? data.GetString("text") : null;
        float? font = ReadOptionalFloat(data, "font"), outline = ReadOptionalFloat(data, "outline"), indent = ReadOptionalFloat(data, "indent");
        Vec2? align = ReadRelativePosition(data, "align");
        Typeface? face = data.Contains("face") ? ReadEnum<Typeface>(data, "face") : null;
        Color? edge = data.Contains("edge") ? data.GetColor("edge", default) : null;
        bool? wrap = ReadOptionalBool(data, "wrap");
        return (o, _) =>
        {
            if ((addsLabel ? o.GetOrAdd<Label>() : o.Get<Label>()) is not { } label)
                return;
            (label.Text, label.Size, label.Typeface) = (text ?? label.Text, font ?? label.Size, face ?? label.Typeface);
            if (color is { } imageColor && o.Get<Image>() is { } image) // from the copied layout
                (image.Color, image.BottomColor) = imageColor;
            else if (color is { } textColor)
                (label.Color, label.BottomColor) = textColor;
            label.HorizontalPadding = indent ?? label.HorizontalPadding;
            (label.Alignment, label.OutlineWidth, label.OutlineColor, label.Wrap) = (align ?? label.Alignment, outline ?? label.OutlineWidth, edge
                ?? label.OutlineColor, wrap ?? label.Wrap);
        };
    }

    private static void ReadControls(JsonObjectReader data, ObjectDefinition definition, bool canOverride)
    {
        bool? usable = ReadOptionalBool(data, "usable");
        if (data.Contains("button") && data.GetBool("button") || data.Contains("key"))
        {
            Key? key = data.Contains("key") ? Keys.TryParse(data.GetString("key"), out Key known) ? known
                : throw data.CreateError("key", $"there is no key \"{data.GetString("key")}\" on the keyboard") : null;
            definition.SetupActions.Add((o, _) => o.GetOrAdd<Button>().Key = key ?? o.Get<Button>()!.Key);
        }
        if (data.Contains("toggle") || canOverride && data.Contains("group"))
        {
            bool? on = ReadOptionalBool(data, "toggle");
            string group = data.GetString("group");
            definition.SetupActions.Add((o, groups) =>
            {
                if (GetControl<Toggle>(o, isAdded: on != null) is not { } toggle)
                    return;
                if (group != "")
                    toggle.Group = groups.TryGetValue(group, out ToggleGroup? known) ? known : groups[group] = new ToggleGroup();
                toggle.SetWithoutSignal(on ?? toggle.IsOn);
            });
        }
        if (data.Contains("slider") || canOverride && data.Contains("whole"))
        {
            float[]? range = data.GetFloats("slider", 3);
            bool? whole = ReadOptionalBool(data, "whole");
            definition.SetupActions.Add((o, _) =>
            {
                if (GetControl<Slider>(o, isAdded: range != null) is not { } slider)
                    return;
                slider.IntegersOnly = whole ?? slider.IntegersOnly;
                if (range == null)
                    return;
                (slider.Min, slider.Max) = (range[0], range[1]);
                slider.SetWithoutSignal(range[2]);
            });
        }
        if (data.Contains("choice"))
        {
            string[] options = data.GetStrings("choice");
            definition.SetupActions.Add((o, _) => o.GetOrAdd<Dropdown>().Options = [.. options]);
        }
        if (data.Contains("field") || canOverride && ContainsAny(data, "most", "align"))
        {
            string? placeholder = data.Contains("field") ? data.GetString("field") : null;
            int? maxLength = data.Contains("most") ? data.GetInt("most") : null;
            float? align = ReadRelativePosition(data, "align")?.X;
            definition.SetupActions.Add((o, _) =>
            {
                if (GetControl<TextField>(o, isAdded: placeholder != null) is not { } field)
                    return;
                (field.Placeholder, field.MaxLength) = (placeholder ?? field.Placeholder, maxLength ?? field.MaxLength);
                field.HorizontalAlignment = align ?? field.HorizontalAlignment;
            });
        }
        if (data.GetBool("touch"))
            definition.SetupActions.Add((o, _) => o.GetOrAdd<PointerEvents>());
        if (data.Contains("stick") || canOverride && data.Contains("keys"))
        {
            float? radius = ReadOptionalFloat(data, "stick");
            string? keys = data.Contains("keys") ? data.GetString("keys") : null;
            definition.SetupActions.Add((o, _) =>
            {
                if (GetControl<Joystick>(o, isAdded: radius != null) is { } stick)
                    (stick.Radius, stick.Keys) = (radius ?? stick.Radius, keys ?? stick.Keys);
            });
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

    /// <summary>Returns the control that an object has. If it has none, adds one or returns null.</summary>
    private static T? GetControl<T>(SceneObject o, bool isAdded) where T : Component, new() => isAdded ? o.GetOrAdd<T>() : o.Get<T>();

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

    private static bool? ReadOptionalBool(JsonObjectReader data, string key) => data.Contains(key) ? data.GetBool(key) : null;

    private static float? ReadOptionalFloat(JsonObjectReader data, string key) => data.Contains(key) ? data.GetFloat(key) : null;

    /// <summary>Reads a spacing value: either a number, or <c>true</c>, which means 0.</summary>
    private static float? ReadSpacing(JsonObjectReader data, string key) =>
        data.TryGetValue(key, out JsonElement value) && value.ValueKind == JsonValueKind.True ? 0 : ReadOptionalFloat(data, key);

    private static T ReadEnum<T>(JsonObjectReader data, string key) where T : struct, Enum =>
        Enum.TryParse(data.GetString(key), ignoreCase: true, out T value) && Enum.IsDefined(value)
            ? value
            : throw data.CreateError(key, $"one of {string.Join(", ", Enum.GetNames<T>()).ToLowerInvariant()} is expected");
}
