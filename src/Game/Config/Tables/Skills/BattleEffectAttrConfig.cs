using System.Globalization;

namespace Frameward.Game.Config.Tables.Skills;

/// <summary>
/// The damage and other parameters of a hit. A row with a <c>skillId</c> applies only to that skill and overrides the general row with the same id.
/// </summary>
public sealed class BattleEffectAttrConfig
{
    public int id;
    [RefersTo(typeof(SkillConfig))] public int skillId;
    [RefersTo(typeof(BattlePandoraConfig))] public int vicPandoraId; // battle scripts that start on the target and on the caster; 0 = none
    [RefersTo(typeof(BattlePandoraConfig))] public int casterPandoraId;
    [RefersTo(typeof(BattlePandoraConfig))] public int casterSelectPandoraId; // battle script that starts on the caster when the target is selected
    public Expression[]? expressions;
    [RefersTo(typeof(BATTLE_EFFECT_ATTR_TYPE))] public string[]? acs; // strings of the form "type:value"; converted to Attrs after loading
    public Attr[]? Attrs;
    [RefersTo(typeof(BuffConfig))] public int[]? buffIds;
    [RefersTo(typeof(BATTLE_EFFECT_ATTR_TYPE))] public string[]? acPvps;
    public Attr[]? AttrPvps;
    [RefersTo(typeof(BuffConfig))] public int[]? buffIdPvps;

    /// <summary>The target's visual reaction to a hit.</summary>
    public sealed class Expression
    {
        [RefersTo(typeof(BattleExpressionConfig))] public int id;
        [RefersTo(typeof(BattleExpressionType))] public int type;
    }

    /// <summary>A value of the hit and its type.</summary>
    public sealed class Attr
    {
        [RefersTo(typeof(BATTLE_EFFECT_ATTR_TYPE))] public int type;
        public int value;
    }

    /// <summary>Unused. The AttrPvps field uses <c>Attr</c> instead.</summary>
    public sealed class AttrPvp
    {
        public int type;
        public int value;
    }
}

/// <summary>The table of damage and other hit parameters. In PvP battles, its getters return the separate PvP values.</summary>
public sealed class BattleEffectAttrsConfig : PerSkillOverrideTable<BattleEffectAttrConfig>
{
    protected override int GetSkillId(BattleEffectAttrConfig row) => row.skillId;

    public static BattleEffectAttrConfig.Attr[]? GetAttrs(BattleEffectAttrConfig? config) => IsPvp ? config?.AttrPvps : config?.Attrs;

    public static int[]? GetBuffIds(BattleEffectAttrConfig? config) => IsPvp ? config?.buffIdPvps : config?.buffIds;

    /// <summary>Returns the first value of the given type, or 0.</summary>
    public static int GetIntAttrValue(BattleEffectAttrConfig? config, BATTLE_EFFECT_ATTR_TYPE type)
    {
        foreach (var attr in GetAttrs(config) ?? [])
            if (attr.type == (int)type)
                return attr.value;
        return 0;
    }

    public override IEnumerable<(string Path, string Text)> FindErrors(object row)
    {
        var record = (BattleEffectAttrConfig)row;
        return [.. FindErrors(nameof(record.acs), record.acs), .. FindErrors(nameof(record.acPvps), record.acPvps)];
    }

    protected override void AddRow(BattleEffectAttrConfig row)
    {
        foreach (var (path, text) in FindErrors(row))
            GameLog.LogError($"{nameof(BattleEffectAttrConfig)} {row.id}: {path}: {text}");
        row.Attrs = Parse(row.acs, row.Attrs);
        row.AttrPvps = Parse(row.acPvps, row.AttrPvps);
        row.acs = row.acPvps = null;
        base.AddRow(row);
    }

    private static IEnumerable<(string, string)> FindErrors(string field, string[]? texts)
    {
        for (int i = 0; i < texts?.Length; i++)
            if (Parse(texts[i]) == null)
                yield return ($"{field}[{i}]", $"\"{texts[i]}\" is not in the form type:value");
    }

    /// <summary>Parses strings of the form "type:value". Each string replaces the entry of <paramref name="attrs"/> with the same index.</summary>
    private static BattleEffectAttrConfig.Attr[]? Parse(string[]? texts, BattleEffectAttrConfig.Attr[]? attrs) =>
        texts is { Length: > 0 } ? [.. texts.Select(Parse).OfType<BattleEffectAttrConfig.Attr>(), .. (attrs ?? []).Skip(texts.Length)] : attrs;

    private static BattleEffectAttrConfig.Attr? Parse(string? text)
    {
        string[] parts = text?.Split(':') ?? [""];
        return TryParse(parts[0], out int type) && TryParse(parts.ElementAtOrDefault(1) ?? "0", out int value)
            ? new BattleEffectAttrConfig.Attr { type = type, value = value }
            : null;
    }

    private static bool TryParse(string text, out int number)
    {
        bool isNumber = decimal.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out decimal parsedValue)
            && parsedValue is >= int.MinValue and <= int.MaxValue;
        number = isNumber ? (int)parsedValue : 0;
        return isNumber;
    }
}

public enum BATTLE_EFFECT_ATTR_TYPE
{
    [Thousandths] DamageRate = 0,
    DamageFixedValue = 1,
    [Milliseconds] HardValue = 2,
    [Milliseconds] NewHardValue = 3,
    [Thousandths] ForceDist = 4,
    [Thousandths] ForceSpeed = 5,
    [Thousandths] HitFloatYForce = 6,
    [Thousandths] HitFloatXForce = 7,
    [Thousandths] HitFloatYForce2 = 8,
    [Thousandths] HitFloatXForce2 = 9,
    [Milliseconds] BreakFloatDuration = 10,
    [Thousandths] HitFloatYForce3 = 11,
    [Thousandths] HitFloatXForce3 = 12,
    [Thousandths] SweepFloorYForce = 13,
    [Thousandths] SweepFloorXForce = 14,
    [Thousandths] FallBackBounceForceX = 15,
    [Thousandths] FallBackBounceForceY = 16,
    [Thousandths] FallBackBounceForceX2 = 17,
    [Thousandths] FallBackBounceForceY2 = 18,
    [Thousandths] FallBackBounceGravityRate = 19,
    [Thousandths] TrueDamageRate = 20,
    TrueFixDamage = 21,
    [Thousandths] RecoverRate = 22,
    RecoverFixedValue = 23,
}

public enum BattleExpressionType
{
    None = 0,
    BodyShake = 1,
}
