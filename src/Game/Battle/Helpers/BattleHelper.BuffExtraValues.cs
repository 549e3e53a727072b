using Frameward.Game.Battle.Buffs;

namespace Frameward.Game.Battle.Helpers;

// Single answers from the extra arguments of a buff. Buffs themselves read them once, as BuffExtras.
public static partial class BattleHelper
{
    /// <summary>The sum of the values of one type; for attributes their list, or null.</summary>
    public static object? GetBuffExtraValue(int checkType, object?[]? args)
    {
        var extras = BuffExtras.Read(args);
        return (BUFF_EXTRA_TYPE)checkType switch
        {
            BUFF_EXTRA_TYPE.AddFixDuration => extras.FixDuration,
            BUFF_EXTRA_TYPE.AddRateDuration => extras.RateDuration,
            BUFF_EXTRA_TYPE.AddFixActiveProb => extras.FixActiveProb,
            BUFF_EXTRA_TYPE.AddRateActiveProb => extras.RateActiveProb,
            BUFF_EXTRA_TYPE.AddAttrProperty => extras.Attrs,
            BUFF_EXTRA_TYPE.AddDamageValue => extras.DamageRate,
            _ => null,
        };
    }

    public static int GetBuffExtraTime(int srcDuration, object?[]? args) => BuffExtras.Read(args).Time(srcDuration);

    public static int GetBuffExtraActiveProb(FFactor srcProb, object?[]? args) => BuffExtras.Read(args).ActiveProb(srcProb);

    public static int GetBuffExtDamageRate(object?[]? args) => BuffExtras.Read(args).DamageRate;

    public static int GetDamageJumpTargetParam(object?[]? args) => BuffExtras.Read(args).JumpTarget;

    public static FFactor GetBuffExtraAttr(FFactor srcValue, int mainType, int subType, object?[]? args) =>
        BuffExtras.Read(args).Attr(srcValue, mainType, subType);
}
