using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.States;

/// <summary>Base class of the states that an actor enters after a hit.</summary>
public abstract class HitReactionState(ACTION_STATE stateId, ACTION_STATE_TAG tags = ACTION_STATE_TAG.None) : ActorActionState(stateId, tags)
{
    protected const string HitStunTimer = "NormalHard";

    private Action? _playHitStunLoop;

    /// <summary>Returns the hit at the given index of the state's parameters, or null.</summary>
    protected static AttackInfo? GetHit(ReadOnlySpan<EventArg> data, int index) => index < data.Length ? data[index].As<AttackInfo>() : null;

    protected static int GetEffectAttribute(BattleEffectAttrConfig? effectAttrs, BATTLE_EFFECT_ATTR_TYPE type) =>
        BattleEffectAttrsConfig.GetIntAttrValue(effectAttrs, type);

    /// <summary>Increases a force by the percentage in an attribute of the caster.</summary>
    protected static int ApplyCasterBonus(int force, BattleUnit? caster, BATTLE_EXTRA_ATTR bonusAttr) =>
        caster?.UnitData?.Attr is { } attributes
            ? (FFactor.Max(attributes.GetValue(BATTLE_ATTR_TYPE.Extra, (int)bonusAttr) / 100 + 1, FFactor.zero) * force).integer
            : force;

    /// <summary>Creates the push caused by a hit. Without a distance or speed, there is no push.</summary>
    protected static Push CreatePush(BattleEffectAttrConfig? effectAttrs, BattleUnit? caster)
    {
        int distance = GetEffectAttribute(effectAttrs, BATTLE_EFFECT_ATTR_TYPE.ForceDist);
        if (distance <= 0)
            return default;
        int speed = ApplyCasterBonus(GetEffectAttribute(effectAttrs, BATTLE_EFFECT_ATTR_TYPE.ForceSpeed), caster, BATTLE_EXTRA_ATTR.RepelSpeedEffectInt);
        return new Push(speed, ApplyCasterBonus(distance, caster, BATTLE_EXTRA_ATTR.RepelDisEffectInt));
    }

    /// <summary>Returns the direction in which a hit moves the actor: where the caster faces, away from the caster, or the previous direction.</summary>
    protected int GetHitDirection(AttackInfo hit, int previousDirection) => hit.EffectConfig?.forceType switch
    {
        0 => hit.CasterFaceDirection,
        1 => hit.CasterPosition.x < Owner.GetPosition().x ? 1 : -1,
        _ => previousDirection,
    };

    /// <summary>Sets or clears the Controlled tag. A hit on an actor with this tag causes a hit stop for both sides.</summary>
    protected void SetControlled(bool isControlled)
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

/// <summary>A push along the x axis over a fixed distance. The default value means no push.</summary>
/// <param name="speed">Thousandths of a world unit per second. Negative values pull.</param>
/// <param name="distance">Thousandths of a world unit.</param>
public struct Push(int speed, int distance)
{
    private readonly FFactor m_ForceDeltaDist = new(speed);

    /// <summary>Remaining distance in world units.</summary>
    public FFactor m_ForceDist { get; private set; } = new(distance);

    public bool m_IsForcePushing { get; private set; } = speed != 0 && distance > 0;

    /// <summary>Advances the push by one logic step and returns the offset.</summary>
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

/// <summary>Returns the clips of a list in turn, so that repeated hits look different.</summary>
/// <param name="settingName">Name of the setting that contains the clips, for the error message.</param>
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
    None = 0,

    /// <summary>The actor is in hit stun and is pushed immediately.</summary>
    Normal = 1,

    /// <summary>The actor is frozen in a pose and is pushed afterwards.</summary>
    Stop = 2,
}
