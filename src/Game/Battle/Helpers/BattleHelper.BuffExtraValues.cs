using Frameward.Game.Battle.Buffs;

namespace Frameward.Game.Battle.Helpers;

// Lets scripts read the modifiers that were passed when a buff was added.
public static partial class BattleHelper
{
    /// <summary>
    /// Returns the sum of all modifiers of the given type in the arguments of a buff. For AddAttrProperty, returns a list of the modifiers, or null if there
    /// are none.
    /// </summary>
    /// <param name="checkType">A <see cref="BUFF_EXTRA_TYPE"/>.</param>
    /// <param name="args">The arguments that were passed when the buff was added.</param>
    public static object? GetBuffExtraValue(int checkType, object?[]? args)
    {
        var extras = BuffModifiers.Read(args);
        return (BUFF_EXTRA_TYPE)checkType switch
        {
            BUFF_EXTRA_TYPE.AddFixDuration => extras.FlatDurationBonusMs,
            BUFF_EXTRA_TYPE.AddRateDuration => extras.DurationBonusPermille,
            BUFF_EXTRA_TYPE.AddFixActiveProb => extras.FlatChanceBonus,
            BUFF_EXTRA_TYPE.AddRateActiveProb => extras.ChanceBonusPermille,
            BUFF_EXTRA_TYPE.AddAttrProperty => extras.Attrs,
            BUFF_EXTRA_TYPE.AddDamageValue => extras.DamageRate,
            _ => null,
        };
    }

    public static int GetBuffExtraTime(int srcDuration, object?[]? args) => BuffModifiers.Read(args).GetExtraDurationMs(srcDuration);

    /// <summary>
    /// Returns the bonus to the buff's application chance, where 1 means 100%. The result is truncated to an integer, so any bonus below 100% becomes 0.
    /// </summary>
    public static int GetBuffExtraActiveProb(FFactor srcProb, object?[]? args) => BuffModifiers.Read(args).GetChanceBonus(srcProb).integer;

    /// <summary>Returns the buff's damage bonus in percent.</summary>
    public static int GetBuffExtDamageRate(object?[]? args) => BuffModifiers.Read(args).DamageRate;

    /// <summary>Returns the entity id of the unit that is also damaged when the buff's owner is hit, or 0 if there is none.</summary>
    public static int GetDamageJumpTargetParam(object?[]? args) => BuffModifiers.Read(args).SharedDamageTargetId;

    public static FFactor GetBuffExtraAttr(FFactor srcValue, int mainType, int subType, object?[]? args) =>
        BuffModifiers.Read(args).GetAttributeBonus(srcValue, mainType, subType);
}
