using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.Skills.Elements;
using Frameward.Game.Battle.States;

namespace Frameward.Game.Battle.Units.SceneObjects;

/// <summary>A vortex created by a skill. It pulls enemies to its centre and hits them at regular intervals.</summary>
public sealed partial class BattleAdsorb : BattleEntity
{
    private readonly SkillActionAdsorbData adsorbData;
    private readonly SKILL_STEP _castPhase;
    private readonly FVector3 startPos;
    private readonly FVector3 direction;
    private readonly List<BattleActor> victimsCache = [];
    /// <summary>The units that have received the start hit, including those that have left the vortex.</summary>
    private readonly List<BattleActor> _unitsHitAtStart = [];
    private readonly List<BattleActor> _enemyBuffer = [];

    // How long the vortex has been active, in ms, scaled by the caster's attack or cast speed.
    private int duration;
    // The stationary vortex deals its next hit when `duration` exceeds this value.
    private int preludeTimeNode;
    // The moving vortex deals its next hit when `duration` exceeds this value.
    private int refrainTimeNode;

    public BattleAdsorb(BattleScene room, BattleActor actor, BattleSkill? freeSkill, SkillActionAdsorbData data)
    {
        Type = ENTITY_TYPE.Adsorb;
        (scene, caster, skill, adsorbData) = (room, actor, freeSkill, data);
        _castPhase = actor.SkillController.Step;
        direction = actor.GetFoward();
        // If the caster stands close to a wall, the vortex appears in front of the wall.
        startPos = room.FindReachablePosition(actor.GetPosition() + data.fireOffset with { x = (direction * new FInt(data.fireOffset.x).factor).x });
        CreateVisuals();
        SetPosition(startPos, true);
        SetRotation(actor.GetRotation(), true);
        m_LifeState = UNIT_LIFE_STATE.Alive;
        preludeTimeNode = data.preludeInterval;
        refrainTimeNode = data.refrainInterval + data.fireDelay;
        actor.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnSkillBreakHash, OnBreakSkill);
    }

    public BattleScene scene { get; }
    public BattleActor caster { get; }
    /// <summary>The skill that created the vortex, or null if the vortex was created by a timeline that does not belong to a skill.</summary>
    public BattleSkill? skill { get; }

    public override void Step(int delta) => UpdateLogic(delta);

    /// <summary>
    /// Updates the vortex. The update rate is scaled by the caster's cast speed or attack speed, so a single call can update the vortex several times if the
    /// speed is above 1.
    /// </summary>
    public void UpdateLogic(int delta)
    {
        if (!caster.IsAlive() || caster.IsReadyDead())
            ForceEnd();
        if (!IsAlive())
            return;
        var remainingSpeed = GetSpeed();
        SetEffectSpeed(remainingSpeed.single);
        int updateCount = 0;
        do
        {
            UpdateFrame(remainingSpeed >= 1 ? delta : (remainingSpeed * delta).integer);
            remainingSpeed -= 1;
        }
        while (remainingSpeed > 0 && IsAlive() && ++updateCount < SkillControl.MaxTimelineUpdatesPerStep);
    }

    /// <summary>Ends the vortex with a final hit.</summary>
    public void NormalEnd() => End(adsorbData.endEffectId, adsorbData.endEffect);

    public void ForceEnd() => End(0, null);

    public override void Dispose()
    {
        ForceEnd();
        DisposeVisuals();
        caster.EventDispatcher.RemoveListener(BATTLE_UNIT_EVENT.OnSkillBreakHash, OnBreakSkill);
    }

    private static void ReleaseVictim(BattleActor victim)
    {
        if (victim.IsExist())
            victim.StateController.SetState(UNIT_S_STATE.BeAttracted, true);
    }

    private FFactor GetSpeed() => (_castPhase, caster.UnitData.Attr) switch
    {
        (SKILL_STEP.Sing, { } attributes) => attributes.GetActualCastSpeed() * BattleSkillDefine.FGlobalCastSpeedFactor,
        (SKILL_STEP.Free, { } attributes) => attributes.GetActualAttackSpeed() * BattleSkillDefine.FGlobalAtkSpeedFactor,
        _ => FFactor.one,
    };

    private void UpdateFrame(int delta)
    {
        duration += delta;
        if (duration < adsorbData.captureTime)
            CaptureTargets();
        if (!IsAlive())
            return;
        FilterDeadVictims();
        ForceAttractEnemys(delta);
        if (duration >= adsorbData.fireDelay)
            UpdatePosition(delta);
        DetectionHit();
        if (duration > adsorbData.time || m_Position.Distance3D(startPos) > adsorbData.flyMaxDist.i || scene.BlockData.IsInBlock(m_Position))
            NormalEnd();
    }

    private void CaptureTargets()
    {
        scene.GetRangeEnemy(caster, m_Position, adsorbData.adsorbRange, _enemyBuffer);
        foreach (var enemy in _enemyBuffer)
        {
            if (!enemy.IsAlive() || victimsCache.Contains(enemy))
                continue;
            if (!_unitsHitAtStart.Contains(enemy))
            {
                _unitsHitAtStart.Add(enemy);
                Hit(enemy, adsorbData.startEffectId);
            }
            if (!IsAlive())
                break;
            enemy.StateController.SetState(UNIT_S_STATE.BeAttracted, false);
            victimsCache.Add(enemy);
            ShowCaptureIcon(enemy);
        }
        _enemyBuffer.Clear();
    }

    /// <summary>Releases dead units, and those that have left the range or the scene layer of the vortex.</summary>
    private void FilterDeadVictims()
    {
        for (int i = victimsCache.Count - 1; i >= 0; i--)
        {
            if (!victimsCache[i].IsDead() && victimsCache[i].GetPosition().Distance2D(m_Position) <= adsorbData.adsorbRange.i
                && scene.IsReachableFromLayer(caster.GetSceneTag(), victimsCache[i]))
                continue;
            ReleaseVictim(victimsCache[i]);
            victimsCache.RemoveAt(i);
        }
    }

    private void ForceAttractEnemys(int delta)
    {
        var pullDistance = new FFactor(delta) * adsorbData.adsorbSpeed.factor;
        foreach (var victim in victimsCache)
        {
            var offset = m_Position - victim.GetPosition();
            if (victim.GetCurActionStateId() != ACTION_STATE.BeGrabbed && offset.magnitude >= adsorbData.gatherRange.i)
                MoveVictim(victim, (new FVector3(offset.vector3.Normalized) with { y = 0 }) * pullDistance);
        }
    }

    private void UpdatePosition(int delta)
    {
        var move = direction * (new FFactor(delta) * adsorbData.flySpeed.factor);
        SetPosition(m_Position + move, true);
        foreach (var victim in victimsCache)
            MoveVictim(victim, move);
    }

    /// <summary>Moves a victim, unless it is immune to the pull, as bosses are.</summary>
    private void MoveVictim(BattleActor victim, FVector3 move)
    {
        var newPosition = victim.GetPosition() + move;
        if (victim.StateController.CanBeAttract() && !scene.BlockData.IsInBlock(newPosition))
            victim.SetPosition(newPosition, false);
    }

    private void DetectionHit()
    {
        if (duration < adsorbData.fireDelay)
            HitVictimsIfDue(ref preludeTimeNode, adsorbData.preludeInterval, adsorbData.preludeEffectIdId);
        else
            HitVictimsIfDue(ref refrainTimeNode, adsorbData.refrainInterval, adsorbData.refrainEffectId);
    }

    /// <summary>Hits all victims if the next hit is due, and schedules the following hit.</summary>
    private void HitVictimsIfDue(ref int nextHitTime, int interval, int effectId)
    {
        if (victimsCache.Count == 0 || effectId == 0 || nextHitTime >= duration)
            return;
        // Do not use foreach: a hit can interrupt the skill, which ends the vortex and clears the list.
        for (int i = 0; i < victimsCache.Count; i++)
            Hit(victimsCache[i], effectId);
        nextHitTime += interval;
    }

    private void Hit(BattleActor victim, int effectId)
    {
        if (effectId != 0)
            caster.OnHitTarget(AttackInfoFactory.ActorSkillDamageAttack(caster, victim, skill, effectId));
    }

    private void End(int effectId, string? effect)
    {
        if (!IsAlive())
            return;
        m_LifeState = UNIT_LIFE_STATE.CanRemove;
        PlayEndEffect(effect);
        foreach (var victim in victimsCache)
        {
            ReleaseVictim(victim);
            Hit(victim, effectId);
        }
        victimsCache.Clear();
    }

    /// <summary>Ends the vortex if its skill is interrupted before the vortex starts to move.</summary>
    private void OnBreakSkill(int eventType, ReadOnlySpan<EventArg> args)
    {
        if (args[0].Int == skill?.m_HashCode && duration <= adsorbData.fireDelay)
            ForceEnd();
    }
}
