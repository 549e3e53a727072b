using System.Globalization;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Units;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Frameward.Game.Battle.Buffs;

/// <summary>Modifiers for a single buff that is being added.</summary>
/// <remarks>
/// Scripts pass them as JSON strings. Each string contains an object with "type" (a <see cref="BUFF_EXTRA_TYPE"/>) and "value", or an array of such objects.
/// Invalid entries are ignored.
/// </remarks>
public struct BuffModifiers
{
    /// <summary>Attribute modifiers that apply to all buffs that the skill adds to the target, not just to this buff.</summary>
    private BuffAttributeModifier[]? _skillAttributeModifiers;
    private int? _sharedDamageTargetId;

    /// <summary>Whether the buff was added with a list of modifiers, which can be empty.</summary>
    public bool HasModifierList { get; private set; }

    /// <summary>Additional duration in ms.</summary>
    public int FlatDurationBonusMs { get; private set; }
    /// <summary>The relative bonus to the duration of the buff, in thousandths.</summary>
    public int DurationBonusPermille { get; private set; }

    /// <summary>Added to the configured probability that the buff is applied. A value of 1 adds 100%.</summary>
    public int FlatChanceBonus { get; private set; }
    /// <summary>The relative bonus to the chance that the buff is applied, in thousandths. For example, 500 turns a chance of 20% into 30%.</summary>
    public int ChanceBonusPermille { get; private set; }

    /// <summary>Additional damage in percent.</summary>
    public int DamageRate { get; private set; }

    public List<BuffAttributeModifier>? Attrs { get; private set; }

    /// <summary>For DamageJump buffs: the entity id of the unit that is also damaged when the buff's owner is hit, or 0.</summary>
    public readonly int SharedDamageTargetId => _sharedDamageTargetId ?? 0;

    public static BuffModifiers Read(object?[]? args)
    {
        var extras = new BuffModifiers { HasModifierList = args != null };
        foreach (object? argument in args ?? [])
        {
            if (argument is string text)
                extras.Add(Parse(text));
        }
        return extras;
    }

    /// <summary>Returns a copy that also includes the caster's damage bonus (in percent) and the skill's attribute modifiers.</summary>
    public readonly BuffModifiers WithCasterAndSkillModifiers(int damageRate, BuffAttributeModifier[]? skillAttrs) =>
        this with { DamageRate = DamageRate + damageRate, _skillAttributeModifiers = skillAttrs };

    /// <summary>Returns the additional duration in ms.</summary>
    public readonly int GetExtraDurationMs(int duration) => (int)((long)DurationBonusPermille * duration / 1000) + FlatDurationBonusMs;

    /// <summary>Returns the bonus to add to the given chance.</summary>
    public readonly FFactor GetChanceBonus(FFactor chance) => new FFactor(ChanceBonusPermille) * chance + FlatChanceBonus;

    /// <summary>Returns the amount by which these modifiers change a configured attribute value.</summary>
    public readonly FFactor GetAttributeBonus(FFactor source, int mainType, int subType)
    {
        var sum = FFactor.zero;
        if (Attrs == null && _skillAttributeModifiers == null
            || DataManager.GetContainer<AttributeListingsConfig>().GetData(mainType, subType) is not { } listing)
            return sum;
        for (int i = 0; i < Attrs?.Count; i++)
            Add(Attrs[i]);
        foreach (var attr in _skillAttributeModifiers ?? [])
            Add(attr);
        return sum;

        void Add(BuffAttributeModifier attr)
        {
            if (attr.mainType != mainType || attr.subType != subType)
                return;
            var percent = new FFactor(attr.value * 10L);
            sum += attr.valueType != 0 ? source * percent : listing.isRate ? percent : new FFactor(attr.value * 1000L);
        }
    }

    private static JToken? Parse(string text)
    {
        try
        {
            return JToken.Parse(text);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    private static int? ReadInt(JToken? container, string key) =>
        (container as JObject)?[key] is JValue value
        && int.TryParse(value.ToString(CultureInfo.InvariantCulture), NumberStyles.Integer, CultureInfo.InvariantCulture, out int number)
            ? number
            : null;

    private void Add(JToken? argument)
    {
        if (argument is JArray entries)
        {
            foreach (var entry in entries)
                AddModifier(entry);
        }
        else if (ReadInt(argument, "type") == (int)BUFF_EXTRA_TYPE.DamageJumpTarget)
        {
            _sharedDamageTargetId ??= ReadInt(argument, "value");
        }
        else
        {
            AddModifier(argument);
        }
    }

    private void AddModifier(JToken? entry)
    {
        int value = ReadInt(entry, "value") ?? 0;
        switch ((BUFF_EXTRA_TYPE?)ReadInt(entry, "type"))
        {
            case BUFF_EXTRA_TYPE.AddFixDuration:
                FlatDurationBonusMs += value;
                break;
            case BUFF_EXTRA_TYPE.AddRateDuration:
                DurationBonusPermille += value;
                break;
            case BUFF_EXTRA_TYPE.AddFixActiveProb:
                FlatChanceBonus += value;
                break;
            case BUFF_EXTRA_TYPE.AddRateActiveProb:
                ChanceBonusPermille += value;
                break;
            case BUFF_EXTRA_TYPE.AddDamageValue:
                DamageRate += value;
                break;
            case BUFF_EXTRA_TYPE.AddAttrProperty:
                AddAttributeModifier(entry!["value"]);
                break;
        }
    }

    private void AddAttributeModifier(JToken? attr)
    {
        if ((ReadInt(attr, "mainType"), ReadInt(attr, "subType"), ReadInt(attr, "value"), ReadInt(attr, "valueType")) is (int main, int sub, int value,
            int type))
            (Attrs ??= []).Add(new BuffAttributeModifier(main, sub, value, type));
    }
}

/// <summary>
/// A bonus to one attribute of a buff. The value is a percentage of the configured value, or a flat bonus if valueType is 0. For rate attributes, the flat
/// bonus is in percentage points.
/// </summary>
public readonly record struct BuffAttributeModifier(int mainType, int subType, int value, int valueType);

public enum BUFF_EXTRA_TYPE
{
    None = 0,
    AddFixDuration = 1,
    AddRateDuration = 2,
    AddFixActiveProb = 3,
    AddRateActiveProb = 4,
    AddAttrProperty = 5,
    DamageJumpTarget = 6,
    AddDamageValue = 7,
}
