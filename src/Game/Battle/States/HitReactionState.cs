using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.States;

/// <summary>Base class for the states that an actor enters when it is hit.</summary>
public abstract class HitReactionState(ACTION_STATE stateId, ACTION_STATE_TAG tags = ACTION_STATE_TAG.None) : ActorActionState(stateId, tags)
{
    protected const string HitStunTimerName = "NormalHard";

    private static readonly BATTLE_EFFECT_ATTR_TYPE[] _reactionAttributes =
    [
        BATTLE_EFFECT_ATTR_TYPE.HardValue, BATTLE_EFFECT_ATTR_TYPE.NewHardValue, BATTLE_EFFECT_ATTR_TYPE.ForceDist,
        BATTLE_EFFECT_ATTR_TYPE.HitFloatYForce, BATTLE_EFFECT_ATTR_TYPE.HitFloatYForce2, BATTLE_EFFECT_ATTR_TYPE.SweepFloorYForce,
    ];

    private Action? _playHitStunLoop;

    /// <summary>Returns the argument at the given index as a hit, or null if there is no hit at this index.</summary>
    protected static AttackInfo? GetHitArgument(ReadOnlySpan<EventArg> data, int index) => index < data.Length ? data[index].As<AttackInfo>() : null;

    protected static int GetEffectAttribute(BattleEffectAttrConfig? effectAttrs, BATTLE_EFFECT_ATTR_TYPE type) =>
        BattleEffectAttrsConfig.GetIntAttrValue(effectAttrs, type);

    /// <summary>Returns whether the hit can stun, push or launch its target. Other hits, such as the ticks of burning ground, only deal damage.</summary>
    protected static bool HasReaction(AttackInfo hit)
    {
        foreach (var type in _reactionAttributes)
            if (GetEffectAttribute(hit.EffectAttrConfig, type) != 0)
                return true;
        return false;
    }

    /// <summary>Scales the launch force, knockback speed or knockback distance of a hit by the caster's percentage bonus for that value.</summary>
    protected static int ApplyCasterForceBonus(int force, BattleUnit? caster, BATTLE_EXTRA_ATTR bonusAttr) =>
        caster?.UnitData?.Attr is { } attributes
            ? (FFactor.Max(attributes.GetValue(BATTLE_ATTR_TYPE.Extra, (int)bonusAttr) / 100 + 1, FFactor.zero) * force).integer
            : force;

    /// <summary>Creates the knockback that a hit applies to the actor.</summary>
    protected static Knockback CreateKnockback(BattleEffectAttrConfig? effectAttrs, BattleUnit? caster)
    {
        int distance = GetEffectAttribute(effectAttrs, BATTLE_EFFECT_ATTR_TYPE.ForceDist);
        if (distance <= 0)
            return default;
        int speed = ApplyCasterForceBonus(GetEffectAttribute(effectAttrs, BATTLE_EFFECT_ATTR_TYPE.ForceSpeed), caster, BATTLE_EXTRA_ATTR.RepelSpeedEffectInt);
        return new Knockback(speed, ApplyCasterForceBonus(distance, caster, BATTLE_EXTRA_ATTR.RepelDisEffectInt));
    }

    /// <summary>Returns the direction in which a hit pushes the actor: 1 for +x or -1 for -x.</summary>
    protected int GetHitDirection(AttackInfo hit, int previousDirection) => hit.EffectConfig?.forceType switch
    {
        0 => hit.CasterFaceDirection,
        1 => hit.CasterPosition.x < Owner.GetPosition().x ? 1 : -1,
        _ => previousDirection,
    };

    /// <summary>Sets or clears the Controlled tag. Hits cause hitstop only while the target's action state has this tag.</summary>
    protected void SetControlledTag(bool isControlled)
    {
        if (isControlled)
            Tages.SetMask((int)ACTION_STATE_TAG.Controlled, null);
        else
            Tages.ClearMask((int)ACTION_STATE_TAG.Controlled);
    }

    protected void PlayHardAnimationSteps(bool isPlayEnter)
    {
        if (isPlayEnter)
            Ani.PlayAnim("action_hurt", GetClipPath(Global.hardEnterAniName), 1, _playHitStunLoop ??= PlayHitStunLoop);
        else
            PlayHitStunLoop();
    }

    private void PlayHitStunLoop() => Ani.PlayAnim("action_hurt", GetClipPath(Global.hardloopAniName), 1);
}

/// <summary>A knockback along the x axis over a fixed distance. The default value means no knockback.</summary>
/// <param name="speed">Speed in thousandths of a world unit per second. Negative values pull the actor.</param>
/// <param name="distance">Distance in thousandths of a world unit.</param>
public struct Knockback(int speed, int distance)
{
    private readonly FFactor m_ForceDeltaDist = new(speed);

    /// <summary>Remaining distance in world units.</summary>
    public FFactor m_ForceDist { get; private set; } = new(distance);

    public bool m_IsForcePushing { get; private set; } = speed != 0 && distance > 0;

    /// <summary>Advances the knockback by one logic step and returns the displacement for that step.</summary>
    public FVector3 Advance(int delta, int direction)
    {
        var step = m_ForceDeltaDist * delta / 1000;
        if (FMath.Abs(step) > m_ForceDist)
            step = step.IsNegative ? -m_ForceDist : m_ForceDist;
        m_ForceDist -= FMath.Abs(step);
        m_IsForcePushing = m_ForceDist > 0;
        return FVector3.right * direction * step;
    }
}

/// <summary>Cycles through a list of clips, so that repeated hits look different.</summary>
/// <param name="settingName">Name of the setting that contains the clips. Only used in the error message for an empty list.</param>
public struct ClipCycle(string settingName, string[]? clipNames)
{
    private int _index;

    public void Restart() => _index = 0;

    public string Next()
    {
        if (clipNames is not { Length: > 0 })
        {
            GameLog.LogError($"BattleGlobalsConfig: {settingName} is null!");
            return "";
        }
        if (_index >= clipNames.Length)
            _index = 0;
        return clipNames[_index++];
    }
}

public enum HardType
{
    /// <summary>The actor is not reacting to a hit.</summary>
    None = 0,

    /// <summary>Normal hit stun. Any knockback starts immediately.</summary>
    Normal = 1,

    /// <summary>Freezes the actor in its hit pose, then knocks it back.</summary>
    Stop = 2,
}
