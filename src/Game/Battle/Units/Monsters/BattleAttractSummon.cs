using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Units.Monsters;

/// <summary>A summon that first pulls enemies to its position and then drags them along with it.</summary>
public sealed class BattleAttractSummon : BattleSummon
{
    private const float ArrivalDistance = 0.1f;

    /// <summary>Captured enemies and the positions to which they are pulled.</summary>
    private readonly OrderedMap<BattleActor, Vec3> TargetEnemys = new();

    private readonly List<BattleActor> _enemyBuffer = [];
    /// <summary>How long the summon pulls enemies before it starts to move, in ms.</summary>
    private int startMoveTime;
    private int forceMoveDir;
    private int effectRangeType;
    /// <summary>The radius of a spherical area, or the length (x axis) of a rectangular area in front of the summon. 10000 = 1 m.</summary>
    private int effectRangeParam1;
    /// <summary>Half the depth (z axis) of a rectangular area. 10000 = 1 m.</summary>
    private int effectRangeParam2;

    /// <summary>Speed at which enemies are pulled to the summon, in thousandths of a world unit per second.</summary>
    private int forceMoveSpeed;

    /// <summary>Speed at which the summon drags captured enemies along, in thousandths of a world unit per second.</summary>
    private int effectMoveSpeed;

    /// <summary>Id of the buff that was passed to <see cref="AttractSummonCreate"/>. Unused.</summary>
    public int effectBuff { get; private set; }

    public void AttractSummonCreate(SummonConfig conf, UNIT_CAMP uc, SceneObject? binding, int effectSpeed, int effectBuffId,
        int rangeType, int rangeParam1, int rangeParam2, int summonMoveTime, int summonMoveSpeed, int summonMoveDir)
    {
        InitData(conf, uc, binding);
        if (Avatar.m_ModelObj is { } model)
            model.Scale = Vec3.One * (conf.scale / 100f);
        forceMoveSpeed = effectSpeed;
        effectBuff = effectBuffId;
        effectRangeType = rangeType;
        effectRangeParam1 = rangeParam1;
        effectRangeParam2 = rangeParam2;
        startMoveTime = summonMoveTime;
        effectMoveSpeed = summonMoveSpeed;
        forceMoveDir = summonMoveDir;
        PlaySpawnEffectAndFinishCreation(conf.birthEffect);
    }

    public override void Dispose()
    {
        TargetEnemys.Clear();
        base.Dispose();
    }

    /// <summary>Pulls enemies towards the summon, then drags them along as the summon moves. Removes the summon when its lifetime ends.</summary>
    protected override void UpdateBehavior(int delta)
    {
        runtime += delta;
        if (runtime <= startMoveTime)
        {
            AttractEnemys(delta);
        }
        else if (runtime < UnitData.summonData!.lifetime)
        {
            ForceMoveEnemys(delta);
        }
        else
        {
            TargetEnemys.Clear();
            ReadyRemove();
        }
    }

    private static bool EnemyIsArrive(BattleActor enemyActor, Vec3 targetPos) => Vec3.Distance(enemyActor.GetPosition().vector3, targetPos) < ArrivalDistance;

    /// <summary>Returns the displacement for one logic step. The direction is truncated to whole degrees.</summary>
    private static FVector3 GetMovementPerStep(Vec3 direction, int speed, int delta)
    {
        FMath.sincos(out var sin, out var cos, FFactor.pi * (int)Angles.Yaw(direction) / 180);
        return new FVector3(sin.single, 0, cos.single) * (new FFactor(delta) * new FFactor(speed)).single;
    }

    /// <summary>Captures the enemies that are within range and in front of the summon, and pulls them to its position.</summary>
    private void AttractEnemys(int delta)
    {
        CurScene.GetRangeEnemy(this, effectRangeType, _enemyBuffer, true, [effectRangeParam1, effectRangeParam2]);
        foreach (var enemy in _enemyBuffer)
        {
            TargetEnemys.TryAdd(enemy, m_Position.vector3);
            if (!EnemyIsArrive(enemy, TargetEnemys[enemy]))
                ForceAttractEnemys(enemy, delta);
        }
        _enemyBuffer.Clear();
    }

    private void ForceAttractEnemys(BattleActor actor, int delta)
    {
        var position = actor.GetPosition();
        actor.SetPosition(position + GetMovementPerStep((TargetEnemys[actor] - position.vector3).Normalized, forceMoveSpeed, delta), false);
    }

    private void ForceMoveEnemys(int delta)
    {
        var offset = GetMovementPerStep(forceMoveDir != 0 ? Vec3.Right : -Vec3.Right, effectMoveSpeed, delta);
        SetPosition(m_Position + offset, true);
        foreach (var (enemy, _) in TargetEnemys)
            if (enemy.IsExist())
                enemy.SetPosition(enemy.GetPosition() + offset, false);
    }
}
