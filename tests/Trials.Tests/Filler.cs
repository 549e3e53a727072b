using System.Collections;
using System.Reflection;
using Google.Protobuf;
using Google.Protobuf.Reflection;
using FieldType = Google.Protobuf.Reflection.FieldType;

namespace Frameward.Trials.Tests;

/// <summary>Fills what is empty in rows and messages by what their fields stand for, so that a new field takes part without further ado, and changes no other.</summary>
/// <param name="left">Fields of messages that stay as they are.</param>
public sealed class Filler(TrialContent content, RandomSource dice, HashSet<string> left)
{
    /// <summary>Tables whose rows lie apart from their looks have so many ids, from 1 on, and messages name them.</summary>
    public const int Ids = 3;

    // What the names of fields end in that stand for no row and no level.
    private static readonly string[] Amounts = ["value", "value2", "rate", "percent"];

    /// <param name="share">Per cent of the empty fields that are filled.</param>
    public void Complete(object row, int share = 100)
    {
        int number = dice.Float();
        foreach (var field in row.GetType().GetFields(BindingFlags.Public | BindingFlags.Instance))
        {
            var own = new RandomSource(number, field.Name);
            if (field.GetValue(row) is null or 0 or 0f or false && own.Percent(share))
                field.SetValue(row, new Filler(content, own, left)
                    .Value(field.FieldType, field.Name, field.GetCustomAttributes<NamesAttribute>().FirstOrDefault()?.Kind));
        }
    }

    public void Complete(IMessage message)
    {
        foreach (var field in message.Descriptor.Fields.InDeclarationOrder())
        {
            if (left.Contains(field.Name))
                continue;
            object value = field.Accessor.GetValue(message);
            if (value is IList list)
            {
                for (int i = list.Count == 0 ? dice.Between(1, Ids) : 0; i > 0; i--)
                    list.Add(Value(field));
                foreach (var entry in list.OfType<IMessage>())
                    Complete(entry);
            }
            else if (field.FieldType == FieldType.Message)
            {
                if (value == null)
                    field.Accessor.SetValue(message, value = Value(field));
                Complete((IMessage)value);
            }
            else if (value is 0 or 0L or 0UL or 0U or false)
            {
                field.Accessor.SetValue(message, Value(field));
            }
        }
    }

    /// <summary>An attribute and how much of it, in its own unit.</summary>
    public AttrEntry Entry()
    {
        var listing = (AttributeListingConfig)dice.OneOf<object>([.. content.Rows(typeof(AttributeListingConfig))]);
        bool isShare = dice.Percent(30);
        return new AttrEntry
        {
            mainType = listing.id,
            subType = listing.subId,
            numType = (int)(isShare ? ATTR_OVERLAY_TYPE.RateAdd : dice.OneOf(ATTR_OVERLAY_TYPE.FixNumAdd, ATTR_OVERLAY_TYPE.ExtraFixNumAdd)),
            value = isShare || listing.isRate ? dice.Fraction(0, 0.1f) : dice.Between(5, 90),
        };
    }

    private object? Value(Type type, string name, Type? named)
    {
        if (type == typeof(bool))
            return dice.Percent(50);
        if (type == typeof(int))
            return Number(name, named);
        if (type == typeof(float))
            return dice.Fraction(0, 2);
        if (type == typeof(AttrEntry))
            return Entry();
        if (type == typeof(string) || type.IsArray && type.GetArrayRank() > 1)
            return null; // a name of something that is only shown
        if (type.IsArray)
        {
            var entries = Array.CreateInstance(type.GetElementType()!, dice.Between(0, Ids));
            for (int i = 0; i < entries.Length; i++)
                entries.SetValue(Value(type.GetElementType()!, name, named), i);
            return entries;
        }
        object part = Activator.CreateInstance(type)!;
        Complete(part);
        return part;
    }

    private int Number(string name, Type? named)
    {
        if (name.StartsWith("job"))
            return Themes.Ground.Job;
        if (named == null)
            return dice.Between(1, Array.Exists(Amounts, amount => name.EndsWith(amount, StringComparison.OrdinalIgnoreCase)) ? 1000 : Ids);
        if (named == typeof(BattlePandoraConfig))
            return Themes.Scripts.Any(dice); // the others belong to a skill or a region
        return named.IsEnum ? dice.Member(named) : content.AnyId(named, dice);
    }

    private object Value(FieldDescriptor field) => field.FieldType switch
    {
        FieldType.Int32 => Number(field.Name, null),
        FieldType.Int64 => (long)Number(field.Name, null),
        FieldType.UInt32 => (uint)dice.Between(1, Ids),
        FieldType.UInt64 => (ulong)dice.Between(1, Ids),
        FieldType.Bool => dice.Percent(50),
        FieldType.Message => field.MessageType.Parser.ParseFrom(ByteString.Empty),
        FieldType.String => "",
        _ => throw new NotSupportedException($"{field.FullName} is a {field.FieldType}"),
    };
}
