using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.States;

/// <summary>What the states in which a hit leaves an actor have in common.</summary>
public abstract class HitReactionState(ACTION_STATE stateId, ACTION_STATE_TAG tags = ACTION_STATE_TAG.None) : ActorActionState(stateId, tags)
{
    protected const string HitStunTimer = "NormalHard";

    private Action? _playHitStunLoop;

    /// <summary>The hit among the data of an entry, if there is one.</summary>
    protected static AttackInfo? GetHit(ReadOnlySpan<EventArg> data, int index) => index < data.Length ? data[index].As<AttackInfo>() : null;

    protected static int GetEffectAttribute(BattleEffectAttrConfig? effectAttrs, BATTLE_EFFECT_ATTR_TYPE type) =>
        BattleEffectAttrsConfig.GetIntAttrValue(effectAttrs, type);

    /// <summary>A force with the percentage that an attribute of the attacker adds to it.</summary>
    protected static int ApplyCasterBonus(int force, BattleUnit? caster, BATTLE_EXTRA_ATTR bonusAttr) =>
        caster?.UnitData?.Attr is { } attributes
            ? (FFactor.Max(attributes.GetValue(BATTLE_ATTR_TYPE.Extra, (int)bonusAttr) / 100 + 1, FFactor.zero) * force).integer
            : force;

    /// <summary>The push that a hit gives; none without a distance or a speed.</summary>
    protected static Push CreatePush(BattleEffectAttrConfig? effectAttrs, BattleUnit? caster)
    {
        int distance = GetEffectAttribute(effectAttrs, BATTLE_EFFECT_ATTR_TYPE.ForceDist);
        if (distance <= 0)
            return default;
        int speed = ApplyCasterBonus(GetEffectAttribute(effectAttrs, BATTLE_EFFECT_ATTR_TYPE.ForceSpeed), caster, BATTLE_EXTRA_ATTR.RepelSpeedEffectInt);
        return new Push(speed, ApplyCasterBonus(distance, caster, BATTLE_EXTRA_ATTR.RepelDisEffectInt));
    }

    /// <summary>The side to which a hit sends the actor: as the hit faces, away from where it came from, or the same as before.</summary>
    protected int GetHitDirection(AttackInfo hit, int previousDirection) => hit.EffectConfig?.forceType switch
    {
        0 => hit.CasterFaceDirection,
        1 => hit.CasterPosition.x < Owner.GetPosition().x ? 1 : -1,
        _ => previousDirection,
    };

    /// <summary>While an actor is controlled, further hits stop it and their attacker for a moment.</summary>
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

/// <summary>A slide along x over a distance. The default is none.</summary>
/// <param name="speed">Thousandths of a world unit a second; a negative one pulls.</param>
/// <param name="distance">Thousandths of a world unit.</param>
public struct Push(int speed, int distance)
{
    private readonly FFactor m_ForceDeltaDist = new(speed);

    /// <summary>World units still to go.</summary>
    public FFactor m_ForceDist { get; private set; } = new(distance);

    public bool m_IsForcePushing { get; private set; } = speed != 0 && distance > 0;

    /// <summary>The way of one step.</summary>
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

/// <summary>Clips that take turns, so that a series of hits does not look the same each time.</summary>
/// <param name="settingName">Where the names stand in the global configuration.</param>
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

    /// <summary>Stiff for a time, and pushed at once.</summary>
    Normal = 1,

    /// <summary>Held in a pose, and moved only afterwards.</summary>
    Stop = 2,
}
