using System.Text.Json;

namespace Frameward.Engine;

/// <summary>An interface layout: objects with their places and what they show and do.</summary>
/// <remarks>
/// An object may "use" another layout; then its own keys change the top object of that, and its children those of the same
/// name, so that a bar or a button is written once and coloured where it stands. The keys of an object:
/// <list type="bullet">
/// <item>place: pin, own, at, size (null: as large as the content), fill; turn, scale, layer, off</item>
/// <item>pictures: sprite, color (one, or top and bottom), round, slant, line, bar and amount, lost, touchable; figure</item>
/// <item>texts: text, font, face, align, indent, outline, edge, wrap; color, when nothing else on the object takes it</item>
/// <item>controls: button, key; toggle, group; slider, whole; choice; field, most; touch; stick, keys; usable</item>
/// <item>areas: row, column or grid with their gap, inside; scroll; rows, columns; clip; alpha</item>
/// <item>and add, use, children</item>
/// </list>
/// </remarks>
[Scripted]
public sealed class LayoutFile : Template
{
    /// <summary>An object as the file describes it. Each fitting puts one thing on it.</summary>
    private sealed class Plan
    {
        public string Name = "", Use = "";
        public Action<Box>? Place;
        public Vec3? Turn, Scale;
        public bool? Off;
        public int Layer = -1;
        public readonly List<Action<SceneObject, Groups>> Fittings = [];
        public List<Plan> Children = [];
    }

    /// <summary>The toggle groups of one instance, by name.</summary>
    private sealed class Groups : Dictionary<string, ToggleGroup>;

    private readonly Plan _top;

    private LayoutFile(Plan top) => _top = top;

    internal static LayoutFile Read(string path, byte[] data) => new(ReadPlan(Fields.Parse(path, data)));

    protected override SceneObject Build(SceneObject? parent)
    {
        if (_top.Name == "")
            _top.Name = Name;
        return Build(_top, parent, new Groups(), within: false, layer: -1);
    }

    /// <param name="layer">The layer that an object around it names, or -1.</param>
    private static SceneObject Build(Plan plan, SceneObject? parent, Groups groups, bool within, int layer)
    {
        SceneObject? used = within ? ChildOf(parent!, plan.Name) : null;
        if (plan.Use != "")
            used = Nested.Make(plan.Use, parent);
        SceneObject o = used ?? new SceneObject(plan.Name, parent);
        if (plan.Name != "")
            o.Name = plan.Name;
        plan.Place?.Invoke(o.GetOrAdd<Box>());
        o.Euler = plan.Turn ?? o.Euler;
        o.Scale = plan.Scale ?? o.Scale;
        if (plan.Layer >= 0)
            layer = plan.Layer;
        if (layer >= 0 || o.Layer == 0)
            o.SetLayer(layer >= 0 ? layer : Layers.Number("UI"), withChildren: true);
        foreach (Plan child in plan.Children)
            Build(child, o, groups, within: used != null, layer);
        foreach (Action<SceneObject, Groups> fit in plan.Fittings)
            fit(o, groups);
        o.Active = !(plan.Off ?? !o.Active);
        return o;
    }

    private static SceneObject? ChildOf(SceneObject parent, string name)
    {
        foreach (SceneObject child in parent.Children)
        {
            if (child.Name == name)
                return child;
        }
        return null;
    }

    private static Plan ReadPlan(Fields data)
    {
        var plan = new Plan
        {
            Name = data.Text("name"),
            Use = data.Link<Template>("use"),
            Place = ReadPlace(data),
            Turn = data.Numbers("turn") switch
            {
                null => null,
                [var z] => new(0, 0, z),
                [var x, var y, var z, ..] => new(x, y, z),
                _ => throw data.Wrong("turn", "one or three angles are expected")
            },
            Scale = data.Numbers("scale") switch { null => null, [var all] => Vec3.One * all, [var x, var y, ..] => new(x, y, 1), _ => null },
            Off = data.Has("off") ? data.Flag("off") : null,
            Layer = data.Has("layer") ? Layers.Number(data.Text("layer")) : -1,
        };
        ReadShown(data, plan);
        ReadControls(data, plan);
        ReadAreas(data, plan);
        foreach (Fields component in data.Objects("add"))
        {
            Action<SceneObject> add = SceneFile.ReadComponent(component);
            plan.Fittings.Add((o, _) => add(o));
        }
        foreach (Fields child in data.Objects("children"))
            plan.Children.Add(ReadPlan(child));
        data.Done();
        return plan;
    }

    private static Action<Box> ReadPlace(Fields data)
    {
        Vec2? pin = ReadPoint(data, "pin"), own = ReadPoint(data, "own"), at = ReadPair(data, "at"), size = ReadSize(data);
        Edges? fill = ReadEdges(data, "fill");
        return box =>
        {
            box.Pin = pin ?? box.Pin;
            if (own is { } point)
                box.Own = point;
            box.Offset = at ?? box.Offset;
            box.Size = size ?? box.Size;
            box.Fill = fill ?? box.Fill;
        };
    }

    /// <summary>What can be seen. The colour belongs to the sprite or shape; only where there is none it is the text's.</summary>
    private static void ReadShown(Fields data, Plan plan)
    {
        Tint[] colors = data.Colors("color");
        Tint? high = colors.Length > 0 ? colors[0] : null, low = colors.Length > 1 ? colors[1] : null;
        float? line = Optional(data, "line");
        bool hasText = data.Has("text") || data.Has("field") || data.Has("choice") || data.Has("font") || data.Has("align");
        if (data.Rows("figure", 2) is { } points)
        {
            if (points.Length is < 3 or > Brush.MostCorners)
                throw data.Wrong("figure", $"3 to {Brush.MostCorners} points are expected");
            Vec2[] corners = [.. points.Select(p => new Vec2(p[0], p[1]))];
            plan.Fittings.Add((o, _) => o.GetOrAdd<Figure>().Points = corners);
            plan.Fittings.Add((o, _) =>
            {
                Figure figure = o.Get<Figure>()!;
                (figure.Color, figure.Low, figure.Line) = (high ?? figure.Color, high == null ? figure.Low : low, line ?? figure.Line);
            });
        }
        else if (data.Has("sprite") || data.Has("round") || data.Has("slant") || data.Has("bar") || data.Has("amount") || high != null && !hasText)
        {
            plan.Fittings.Add(ReadPicture(data, high, low, line));
            high = null;
        }
        if (hasText)
            plan.Fittings.Add(ReadLabel(data, high, low));
    }

    private static Action<SceneObject, Groups> ReadPicture(Fields data, Tint? high, Tint? low, float? line)
    {
        string sprite = data.Link<Sprite>("sprite");
        bool? round = data.Has("round") ? data.Flag("round") : null, touchable = data.Has("touchable") ? data.Flag("touchable") : null;
        float? slant = Optional(data, "slant"), amount = Optional(data, "amount");
        Bar? bar = data.Has("bar") ? ReadName<Bar>(data, "bar") : null;
        Tint? lost = data.Has("lost") ? data.Color("lost", default) : null;
        return (o, _) =>
        {
            // An object that shows a figure is coloured under the same key.
            if (o.Get<Figure>() is { } figure && sprite == "")
            {
                (figure.Color, figure.Low) = (high ?? figure.Color, high == null ? figure.Low : low);
                return;
            }
            Picture picture = o.GetOrAdd<Picture>();
            if (sprite != "")
                picture.Sprite = Assets.Link<Sprite>(sprite);
            (picture.Color, picture.Low) = (high ?? picture.Color, high == null ? picture.Low : low);
            (picture.Round, picture.Touchable) = (round ?? picture.Round, touchable ?? picture.Touchable);
            (picture.Slant, picture.Line) = (slant ?? picture.Slant, line ?? picture.Line);
            (picture.Bar, picture.Lost) = (bar ?? picture.Bar, lost ?? picture.Lost);
            picture.SetQuietly(amount ?? picture.Amount);
        };
    }

    private static Action<SceneObject, Groups> ReadLabel(Fields data, Tint? high, Tint? low)
    {
        string? text = data.Has("text") ? data.Text("text") : null;
        float? font = Optional(data, "font"), outline = Optional(data, "outline"), indent = Optional(data, "indent");
        Vec2? align = ReadPoint(data, "align");
        Face? face = data.Has("face") ? ReadName<Face>(data, "face") : null;
        Tint? edge = data.Has("edge") ? data.Color("edge", default) : null;
        bool? wrap = data.Has("wrap") ? data.Flag("wrap") : null;
        return (o, _) =>
        {
            Label label = o.GetOrAdd<Label>();
            (label.Text, label.Size, label.Face) = (text ?? label.Text, font ?? label.Size, face ?? label.Face);
            (label.Color, label.Low) = (high ?? label.Color, high == null ? label.Low : low);
            label.Indent = indent ?? label.Indent;
            (label.Align, label.Outline, label.Edge, label.Wrap) = (align ?? label.Align, outline ?? label.Outline, edge ?? label.Edge, wrap ?? label.Wrap);
        };
    }

    private static void ReadControls(Fields data, Plan plan)
    {
        bool? usable = data.Has("usable") ? data.Flag("usable") : null;
        if (data.Has("button") && data.Flag("button") || data.Has("key"))
        {
            Key? key = data.Has("key") ? Keys.TryParse(data.Text("key"), out Key known) ? known : throw data.Wrong("key", "no such key") : null;
            plan.Fittings.Add((o, _) => o.GetOrAdd<Button>().Key = key ?? o.Get<Button>()!.Key);
        }
        if (data.Has("toggle"))
        {
            bool on = data.Flag("toggle");
            string group = data.Text("group");
            plan.Fittings.Add((o, groups) =>
            {
                Toggle toggle = o.GetOrAdd<Toggle>();
                if (group != "")
                    toggle.Group = groups.TryGetValue(group, out ToggleGroup? known) ? known : groups[group] = new ToggleGroup();
                toggle.SetQuietly(on);
            });
        }
        if (data.Numbers("slider", 3) is { } range)
        {
            bool whole = data.Flag("whole");
            plan.Fittings.Add((o, _) =>
            {
                Slider slider = o.GetOrAdd<Slider>();
                (slider.Min, slider.Max, slider.Whole) = (range[0], range[1], whole);
                slider.SetQuietly(range[2]);
            });
        }
        if (data.Has("choice"))
        {
            string[] options = data.Texts("choice");
            plan.Fittings.Add((o, _) => o.GetOrAdd<Choice>().Options = [.. options]);
        }
        if (data.Has("field"))
        {
            (string hint, int most) = (data.Text("field"), data.Whole("most"));
            plan.Fittings.Add((o, _) => (o.GetOrAdd<Field>().Hint, o.Get<Field>()!.MaxLength) = (hint, most));
        }
        if (data.Flag("touch"))
            plan.Fittings.Add((o, _) => o.GetOrAdd<Touch>());
        if (data.Has("stick"))
        {
            (float reach, string keys) = (data.Number("stick"), data.Text("keys"));
            plan.Fittings.Add((o, _) => (o.GetOrAdd<Stick>().Reach, o.Get<Stick>()!.Keys) = (reach, keys));
        }
        if (usable is { } use)
        {
            plan.Fittings.Add((o, _) =>
            {
                if (o.Get<Control>() is { } control)
                    control.Usable = use;
                else
                    o.GetOrAdd<Group>().Usable = use;
            });
        }
    }

    private static void ReadAreas(Fields data, Plan plan)
    {
        if (data.Flag("clip"))
            plan.Fittings.Add((o, _) => o.GetOrAdd<ClipArea>());
        if (data.Flag("panel"))
            plan.Fittings.Add((o, _) => o.GetOrAdd<Panel>());
        if (data.Has("yields"))
        {
            Aside to = ReadName<Aside>(data, "yields");
            plan.Fittings.Add((o, _) => o.GetOrAdd<GivesWay>().To = to);
        }
        if (data.Flag("scroll"))
            plan.Fittings.Add((o, _) => o.GetOrAdd<ScrollArea>());
        if (Gap(data, "rows") is { } rowGap)
        {
            int columns = data.Whole("columns", 1);
            plan.Fittings.Add((o, _) => (o.GetOrAdd<ScrollList>().Gap, o.Get<ScrollList>()!.Columns) = (rowGap, columns));
        }
        foreach (string share in (string[])["alpha", "amount"])
            if (Optional(data, share) is > 1 and var much)
                data.Doubt(share, $"a value from 0 to 1 is expected here, not {much}");
        if (Optional(data, "alpha") is { } alpha)
            plan.Fittings.Add((o, _) => o.GetOrAdd<Group>().Alpha = alpha);
        foreach (StackKind kind in Enum.GetValues<StackKind>())
        {
            if (Gap(data, kind.ToString().ToLowerInvariant()) is not { } gap)
                continue;
            Edges inside = ReadEdges(data, "inside") ?? new Edges(0);
            plan.Fittings.Add((o, _) =>
            {
                Stack stack = o.GetOrAdd<Stack>();
                (stack.Kind, stack.Gap, stack.Inside) = (kind, gap, inside);
            });
        }
    }

    /// <summary>A point of a rectangle: words such as "top left", or two shares.</summary>
    private static Vec2? ReadPoint(Fields data, string key)
    {
        if (!data.Find(key, out JsonElement value))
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
                _ => throw data.Wrong(key, $"\"{word}\" is none of left, right, top, bottom, center"),
            };
        }
        return new(x, y);
    }

    private static Vec2? ReadPair(Fields data, string key) => data.Numbers(key, 2) is { } v ? new Vec2(v[0], v[1]) : null;

    /// <summary>Width and height; null in place of one is as large as the content.</summary>
    private static Vec2? ReadSize(Fields data)
    {
        float?[]? sides = ReadOpen(data, "size", 2);
        return sides == null ? null : new Vec2(sides[0] ?? Box.Auto, sides[1] ?? Box.Auto);
    }

    /// <summary>True for all edges, one number for the same distance everywhere, or left, bottom, right, top, each of them perhaps null.</summary>
    private static Edges? ReadEdges(Fields data, string key)
    {
        if (!data.Find(key, out JsonElement value) || value.ValueKind == JsonValueKind.False)
            return null;
        if (value.ValueKind == JsonValueKind.True)
            return new Edges(0);
        if (value.ValueKind == JsonValueKind.Number)
            return new Edges(data.Number(key));
        float?[] sides = ReadOpen(data, key, 4)!;
        return new Edges(sides[0], sides[1], sides[2], sides[3]);
    }

    private static float?[]? ReadOpen(Fields data, string key, int count)
    {
        if (!data.Find(key, out JsonElement value))
            return null;
        if (value.ValueKind != JsonValueKind.Array || value.GetArrayLength() != count)
            throw data.Wrong(key, $"{count} numbers are expected");
        return [.. value.EnumerateArray().Select(v => v.ValueKind switch
        {
            JsonValueKind.Null => (float?)null,
            JsonValueKind.Number when float.IsFinite(v.GetSingle()) => v.GetSingle(),
            _ => throw data.Wrong(key, "numbers are expected"),
        })];
    }

    private static float? Optional(Fields data, string key) => data.Has(key) ? data.Number(key) : null;

    /// <summary>A number, or true for no gap.</summary>
    private static float? Gap(Fields data, string key) =>
        data.Find(key, out JsonElement value) && value.ValueKind == JsonValueKind.True ? 0 : Optional(data, key);

    private static T ReadName<T>(Fields data, string key) where T : struct, Enum =>
        Enum.TryParse(data.Text(key), ignoreCase: true, out T value) && Enum.IsDefined(value)
            ? value
            : throw data.Wrong(key, $"one of {string.Join(", ", Enum.GetNames<T>()).ToLowerInvariant()} is expected");
}
