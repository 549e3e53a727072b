using System.Collections;
using System.Reflection;
using Google.Protobuf;
using Google.Protobuf.Reflection;
using FieldType = Google.Protobuf.Reflection.FieldType;

namespace Frameward.RandomBattles.Tests;

/// <summary>
/// Fills the empty fields of config rows and messages with random values. Adding a config field does not change the values generated for the other fields.
/// </summary>
/// <param name="excludedFields">The names of message fields that are not filled.</param>
public sealed class FieldFiller(RandomBattleContent content, RandomSource random, HashSet<string> excludedFields)
{
    /// <summary>The highest row id in tables that are filled only by MiscContentGenerator.</summary>
    public const int MaxRowId = 3;

    private const int MaxListLength = 3;

    // Fields with these suffixes contain an amount. Other fields contain an id or a level.
    private static readonly string[] AmountSuffixes = ["value", "value2", "rate", "percent"];

    /// <param name="percent">The percentage of empty fields to fill.</param>
    public void FillEmptyFields(object row, int percent = 100)
    {
        int number = random.NextSeed();
        foreach (var field in row.GetType().GetFields(BindingFlags.Public | BindingFlags.Instance))
        {
            var fieldRandom = new RandomSource(number, field.Name);
            if (field.GetValue(row) is null or 0 or 0f or false && fieldRandom.RollPercentChance(percent))
                field.SetValue(row, new FieldFiller(content, fieldRandom, excludedFields)
                    .CreateValue(field.FieldType, field.Name, field.GetCustomAttributes<RefersToAttribute>().FirstOrDefault()?.TargetType));
        }
    }

    public void FillEmptyFields(IMessage message)
    {
        foreach (var field in message.Descriptor.Fields.InDeclarationOrder())
        {
            if (excludedFields.Contains(field.Name))
                continue;
            object value = field.Accessor.GetValue(message);
            if (value is IList list)
            {
                for (int i = list.Count == 0 ? random.NextInRange(1, MaxListLength) : 0; i > 0; i--)
                    list.Add(CreateValue(field));
                foreach (var entry in list.OfType<IMessage>())
                    FillEmptyFields(entry);
            }
            else if (field.FieldType == FieldType.Message)
            {
                if (value == null)
                    field.Accessor.SetValue(message, value = CreateValue(field));
                FillEmptyFields((IMessage)value);
            }
            else if (value is 0 or 0L or 0UL or 0U or false)
            {
                field.Accessor.SetValue(message, CreateValue(field));
            }
        }
    }

    /// <summary>Creates a random attribute bonus. Percentages and rates are fractions, and all other bonuses are integers.</summary>
    public AttrEntry CreateAttrEntry()
    {
        var listing = (AttributeListingConfig)random.Choose<object>([.. content.GetRows(typeof(AttributeListingConfig))]);
        bool isRatio = random.RollPercentChance(30);
        return new AttrEntry
        {
            mainType = listing.id,
            subType = listing.subId,
            numType = (int)(isRatio ? ATTR_OVERLAY_TYPE.RateAdd : random.Choose(ATTR_OVERLAY_TYPE.FixNumAdd, ATTR_OVERLAY_TYPE.ExtraFixNumAdd)),
            value = isRatio || listing.isRate ? random.NextFloat(0, 0.1f) : random.NextInRange(5, 90),
        };
    }

    private object? CreateValue(Type type, string name, Type? referencedType)
    {
        if (type == typeof(bool))
            return random.RollPercentChance(50);
        if (type == typeof(int))
            return GenerateNumber(name, referencedType);
        if (type == typeof(float))
            return random.NextFloat(0, 2);
        if (type == typeof(AttrEntry))
            return CreateAttrEntry();
        if (type == typeof(string) || type.IsArray && type.GetArrayRank() > 1)
            return null; // these fields contain names of visual or audio assets
        if (type.IsArray)
        {
            var entries = Array.CreateInstance(type.GetElementType()!, random.NextInRange(0, MaxListLength));
            for (int i = 0; i < entries.Length; i++)
                entries.SetValue(CreateValue(type.GetElementType()!, name, referencedType), i);
            return entries;
        }
        object record = Activator.CreateInstance(type)!;
        FillEmptyFields(record);
        return record;
    }

    private int GenerateNumber(string name, Type? referencedType)
    {
        if (name.StartsWith("job"))
            return Generators.BasicContentGenerator.JobId;
        if (referencedType == null)
            return random.NextInRange(1, Array.Exists(AmountSuffixes, amount => name.EndsWith(amount, StringComparison.OrdinalIgnoreCase)) ? 1000
                : MaxRowId);
        if (referencedType == typeof(BattlePandoraConfig))
            return Generators.ScriptGenerator.ChooseId(random); // all other scripts belong to a skill or a region
        return referencedType.IsEnum ? random.ChooseEnumValue(referencedType) : content.ChooseId(referencedType, random);
    }

    private object CreateValue(FieldDescriptor field) => field.FieldType switch
    {
        FieldType.Int32 => GenerateNumber(field.Name, null),
        FieldType.Int64 => (long)GenerateNumber(field.Name, null),
        FieldType.UInt32 => (uint)random.NextInRange(1, MaxRowId),
        FieldType.UInt64 => (ulong)random.NextInRange(1, MaxRowId),
        FieldType.Bool => random.RollPercentChance(50),
        FieldType.Message => field.MessageType.Parser.ParseFrom(ByteString.Empty),
        FieldType.String => "",
        _ => throw new NotSupportedException($"{field.FullName} is a {field.FieldType}"),
    };
}
