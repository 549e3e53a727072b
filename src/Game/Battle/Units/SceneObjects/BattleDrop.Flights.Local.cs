using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.View;

namespace Frameward.Game.Battle.Units.SceneObjects;

// How a drop moves: out of the unit that leaves it, and towards the player.
public partial class BattleDrop
{
    private const int ScatterRetries = 10;
    private const float LongestAttach = 2;

    private float moveSpeed = BattleDebugProperties.ShapeSoul_FlySpeed;
    private float biasSpeed = BattleDebugProperties.DropItem_AttachBiasSpeed;
    private float curAttachTime;

    /// <summary>The way that <see cref="DoAttachToPlayerByCurve1"/> swings out.</summary>
    public Vec3 biasDir { get; set; }

    private Vec3 WayToHero => HeroPosition + Vec3.Up * 0.25f - Root.WorldPosition;

    /// <summary>One frame of a straight flight to the player.</summary>
    public void DoAttachToPlayer()
    {
        if (!KeepsFlying(WayToHero.Length > BattleDebugProperties.DropItem_FlyEndDis))
            return;
        moveSpeed += BattleDebugProperties.DropItem_FlyAcc * Clock.DeltaTime;
        MoveTowardsHero();
    }

    /// <summary>One frame of a flight that bends in from the side.</summary>
    public void DoAttachToPlayerByCurve()
    {
        var way = WayToHero;
        if (!KeepsFlying(Vec3.Dot(way, way) > 0.5f))
            return;
        float bend = way.Length > 10 ? MathF.Atan(10 / way.Length) * (-MathF.PI / 180) : curAttachTime * 45 - 90;
        moveSpeed += curAttachTime * 200 * Clock.DeltaTime;
        biasSpeed -= BattleDebugProperties.DropItem_AttachBiasAcc * Clock.DeltaTime;
        var step = (way.Normalized * moveSpeed + Turned(way.Normalized, bend) * biasSpeed) * Clock.DeltaTime;
        Root.WorldPosition += step.Length > 1 ? step.Normalized : step;
    }

    /// <summary>One frame of a flight that swings out and up first.</summary>
    public void DoAttachToPlayerByCurve1()
    {
        if (!KeepsFlying(WayToHero.Length > 0.5f))
            return;
        biasSpeed -= 80 * Clock.DeltaTime;
        if (biasSpeed > -20)
        {
            Root.WorldPosition += (biasDir * biasSpeed + Root.Up * (5 - 20 * Clock.DeltaTime)) * Clock.DeltaTime;
            return;
        }
        moveSpeed += curAttachTime * 100 * Clock.DeltaTime;
        MoveTowardsHero();
    }

    private static Vec3 Turned(Vec3 way, float degrees) => Quat.FromEuler(new Vec3(0, degrees, 0)).Rotate(way);

    private bool KeepsFlying(bool isFar)
    {
        curAttachTime += Clock.DeltaTime;
        if (isFar && curAttachTime < LongestAttach)
            return true;
        IsTriggered = false;
        ReadyRemove();
        return false;
    }

    private void MoveTowardsHero() => Root.WorldPosition += WayToHero.Normalized * Math.Min(moveSpeed * Clock.DeltaTime, WayToHero.Length);

    private void Scatter()
    {
        var start = Root.WorldPosition;
        targetPos = FindLanding(start);
        float time = BattleDebugProperties.DropItem_ScatterDuration;
        float peak = (start.Y + targetPos.Y) / 2 + BattleDebugProperties.DropItem_ScatterHeight;
        float rise = Math.Abs(start.Y - peak), fall = Math.Abs(targetPos.Y - peak);
        float riseTime = rise == 0 ? 0 : time * rise / (rise + fall);

        Tweens.MoveX(Root, targetPos.X, time, world: true).SetEase(Ease.Linear);
        Tweens.MoveZ(Root, targetPos.Z, time, world: true).SetEase(Ease.Linear);
        Tweens.MoveY(Root, peak, riseTime, world: true).SetEase(Ease.OutCircle)
            .OnComplete(() => Tweens.MoveY(Root, targetPos.Y, time - riseTime, world: true).SetEase(Ease.InCircle).OnComplete(Land));
        if (modelRotateObj != null)
            Tweens.Rotate(modelRotateObj, new Vec3(0, 0, targetPos.X > start.X ? -360 : 360), time);
    }

    /// <summary>A drop that was picked up in the air stays so.</summary>
    private void Land()
    {
        if (m_LifeState == UNIT_LIFE_STATE.None)
            m_LifeState = UNIT_LIFE_STATE.Alive;
    }

    private void StopScatter()
    {
        Tweens.Stop(Root);
        if (modelRotateObj != null)
            Tweens.Stop(modelRotateObj);
    }

    /// <summary>A free place nearby; where the unit died when none is found.</summary>
    private Vec3 FindLanding(Vec3 start)
    {
        bool isWide = BattleMain.Instance.GetLevelType() == BATTLE_LEVEL_TYPE.INSTANCE_76;
        float spread = isWide ? 3 : 0.8f, beyondPortals = LargestPortal();
        var landing = isWide ? Throw(3, 5) : Throw(0.5f, 2);
        for (int retry = 0; CurScene.BlockData.IsInBlock(new FVector3(landing)); retry++)
        {
            if (retry == ScatterRetries)
                return data.unitPos;
            landing = Throw(beyondPortals, beyondPortals + 1);
        }
        return landing;

        Vec3 Throw(float near, float far) =>
            start + Turned(Vec3.Right, RandomSource.Float(0, 360)) * RandomSource.Float(near, far) + Vec3.Forward * RandomSource.Float(-spread, spread);
    }

    private float LargestPortal()
    {
        float size = 1;
        foreach (var region in CurScene.Room.SceneData.allRegions)
        {
            if (region?.RegionType is LevelSceneRegionConfigType.BattlePortal or LevelSceneRegionConfigType.TownPortal
                or LevelSceneRegionConfigType.NextStagePortal or LevelSceneRegionConfigType.BackToTownPortal or LevelSceneRegionConfigType.ShenYuanFastPortal)
                size = Math.Max(size, region.RegionShape == LevelSceneRegionType.Rectangle ? Math.Max(region.Rect[0], region.Rect[1]) : region.Radius);
        }
        return MathF.Ceiling(size);
    }
}
