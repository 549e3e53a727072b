/*
 * Hurts the owner through HeartbeatLogic, while Update drives a separate countdown through
 * CheckFriendHurt to FriendHurt for the units around the owner. OnCreate loads the interval,
 * damage and radius from the config, so it must run before the first Update. The ally hits stop
 * while IsActive is false, and the countdown then stands still.
 */
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.View;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>Periodically damages the owner and, at a separate interval, nearby allies.</summary>
public sealed class BurnBuff : BaseBuff
{
    private readonly List<BattleActor> _allyBuffer = [];
    /// <summary>
    /// Time left until the next ally hit, in the same unit as delta.
    /// </summary>
    private int m_HeartInterval2;
    private int m_FriendHurtNum;
    private FInt m_CheckRadius;

    public override void Update(int delta)
    {
        base.Update(delta);
        if (IsActive)
            CheckFriendHurt(delta);
    }

    protected override void OnCreate()
    {
        m_HeartInterval2 = BuffsConfig.GetHeartInterval2(config);
        m_FriendHurtNum = BuffsConfig.GetHurt2(config);
        m_CheckRadius = new FInt(config.radius);
    }

    /// <summary>Damages the owner. Does not play the buff's periodic visual effect, because FriendHurt plays it.</summary>
    protected override void HeartbeatLogic(int delta)
    {
        if (IsEnable && GetDamage() is > 0 and var damage)
            DealDamageToOwner(damage, caster);
    }

    private void CheckFriendHurt(int delta)
    {
        m_HeartInterval2 -= delta;
        if (m_HeartInterval2 > 0)
            return;
        // Restarts from the full interval and drops any overshoot. With an interval of 1000 and
        // steps of 300, the countdown reaches -200 on the fourth step, hits once and returns to
        // 1000.
        m_HeartInterval2 = BuffsConfig.GetHeartInterval2(config);
        FriendHurt();
    }

    private void FriendHurt()
    {
        victim.CurScene.GetRangeFriend(victim, victim.GetPosition(), m_CheckRadius, _allyBuffer);
        foreach (var friend in _allyBuffer)
        {
            if (friend.IsDead())
                continue;
            // The hit takes internal HP, but the display and the damage record take the
            // unconverted config value. Both are skipped when the call returns false, while the
            // effect below still plays.
            if (IndirectDamage.DealHiddenDamage(friend, ToInternalHp(friend, m_FriendHurtNum).integer, SourceEntityId, 0, DamageType))
            {
                BattleView.Ornament.Damage(victim, friend, m_FriendHurtNum);
                IndirectDamage.RecordDamage(caster, friend, m_FriendHurtNum);
            }
            setVictimEffect(friend);
        }
        // Empties the reused list so that it holds no actors between hits.
        _allyBuffer.Clear();
        if (config.heartEffect is { } heart)
            UnitVisualEffects.AttachAndScale(UnitVisualEffects.Spawn(victim, heart.resId, false, heart.isForceShow == 1), victim, config.heartEffectBinding);
    }

    private void setVictimEffect(BattleActor friend)
    {
        if (config.affectEffect is { } affect)
            UnitVisualEffects.AttachAndScale(UnitVisualEffects.Spawn(victim, affect.resId, false, affect.isForceShow == 1), friend, config.affectEffectBinding);
    }
}
