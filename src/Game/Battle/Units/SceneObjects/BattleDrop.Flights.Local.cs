using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.View;

namespace Frameward.Game.Battle.Units.SceneObjects;

// Moves a drop from the dead unit to the ground. The methods that would move a drop to a hero are currently unused.
public partial class BattleDrop
{
    private const int MaxScatterRetries = 10;
    private const float MaxFlightSeconds = 2;

    private float moveSpeed = BattleDebugProperties.ShapeSoul_FlySpeed;
    private float biasSpeed = BattleDebugProperties.DropItem_AttachBiasSpeed;
    private float curAttachTime;

    /// <summary>Initial direction of the movement in <see cref="DoAttachToPlayerByCurve1"/>.</summary>
    public Vec3 biasDir { get; set; }

    private Vec3 OffsetToHero => HeroPosition + Vec3.Up * 0.25f - Root.WorldPosition;

    /// <summary>Moves the drop straight towards the hero. Call this once per frame.</summary>
    public void DoAttachToPlayer()
    {
        if (!ContinueFlightOrRemove(OffsetToHero.Length > BattleDebugProperties.DropItem_FlyEndDis))
            return;
        moveSpeed += BattleDebugProperties.DropItem_FlyAcc * Clock.DeltaTime;
        MoveTowardsHero();
    }

    /// <summary>Moves the drop towards the hero along a curve. Call this once per frame.</summary>
    public void DoAttachToPlayerByCurve()
    {
        var offset = OffsetToHero;
        if (!ContinueFlightOrRemove(Vec3.Dot(offset, offset) > 0.5f))
            return;
        float bendAngle = offset.Length > 10 ? MathF.Atan(10 / offset.Length) * (-MathF.PI / 180) : curAttachTime * 45 - 90;
        moveSpeed += curAttachTime * 200 * Clock.DeltaTime;
        biasSpeed -= BattleDebugProperties.DropItem_AttachBiasAcc * Clock.DeltaTime;
        var step = (offset.Normalized * moveSpeed + RotateAroundY(offset.Normalized, bendAngle) * biasSpeed) * Clock.DeltaTime;
        Root.WorldPosition += step.Length > 1 ? step.Normalized : step;
    }

    /// <summary>Moves the drop sideways and upwards at first, and then towards the hero. Call this once per frame.</summary>
    public void DoAttachToPlayerByCurve1()
    {
        if (!ContinueFlightOrRemove(OffsetToHero.Length > 0.5f))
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

    private static Vec3 RotateAroundY(Vec3 offset, float degrees) => Quat.FromEuler(new Vec3(0, degrees, 0)).Rotate(offset);

    private bool ContinueFlightOrRemove(bool isFar)
    {
        curAttachTime += Clock.DeltaTime;
        if (isFar && curAttachTime < MaxFlightSeconds)
            return true;
        IsTriggered = false;
        ReadyRemove();
        return false;
    }

    private void MoveTowardsHero() => Root.WorldPosition += OffsetToHero.Normalized * Math.Min(moveSpeed * Clock.DeltaTime, OffsetToHero.Length);

    private void StartScatterAnimation()
    {
        var start = Root.WorldPosition;
        targetPos = FindLandingPosition(start);
        float time = BattleDebugProperties.DropItem_ScatterDuration;
        float peakHeight = (start.Y + targetPos.Y) / 2 + BattleDebugProperties.DropItem_ScatterHeight;
        float rise = Math.Abs(start.Y - peakHeight), fall = Math.Abs(targetPos.Y - peakHeight);
        float riseTime = rise == 0 ? 0 : time * rise / (rise + fall);

        Tweens.MoveX(Root, targetPos.X, time, world: true).SetEase(Ease.Linear);
        Tweens.MoveZ(Root, targetPos.Z, time, world: true).SetEase(Ease.Linear);
        Tweens.MoveY(Root, peakHeight, riseTime, world: true).SetEase(Ease.OutCircle)
            .OnComplete(() => Tweens.MoveY(Root, targetPos.Y, time - riseTime, world: true).SetEase(Ease.InCircle).OnComplete(OnLanded));
        if (modelRotateObj != null)
            Tweens.Rotate(modelRotateObj, new Vec3(0, 0, targetPos.X > start.X ? -360 : 360), time);
    }

    /// <summary>Called when the drop lands. Makes it available for pickup, unless it was already picked up in the air.</summary>
    private void OnLanded()
    {
        if (m_LifeState == UNIT_LIFE_STATE.None)
            m_LifeState = UNIT_LIFE_STATE.Alive;
    }

    private void StopScatterAnimation()
    {
        Tweens.Stop(Root);
        if (modelRotateObj != null)
            Tweens.Stop(modelRotateObj);
    }

    /// <summary>Returns a free position near the dead unit, or the unit's own position if there is none.</summary>
    private Vec3 FindLandingPosition(Vec3 start)
    {
        bool isWide = BattleMain.Instance.GetLevelType() == BATTLE_LEVEL_TYPE.INSTANCE_76;
        float spread = isWide ? 3 : 0.8f, minPortalDistance = GetLargestPortalSize();
        var landing = isWide ? GetRandomLanding(3, 5) : GetRandomLanding(0.5f, 2);
        for (int retry = 0; CurScene.BlockData.IsInBlock(new FVector3(landing)); retry++)
        {
            if (retry == MaxScatterRetries)
                return data.unitPos;
            landing = GetRandomLanding(minPortalDistance, minPortalDistance + 1);
        }
        return landing;

        Vec3 GetRandomLanding(float near, float far) =>
            start + RotateAroundY(Vec3.Right, NonDeterministicRandom.Float(0, 360)) * NonDeterministicRandom.Float(near, far)
                + Vec3.Forward * NonDeterministicRandom.Float(-spread, spread);
    }

    /// <summary>Returns the largest side length or radius of the room's portals, rounded up. The minimum is 1.</summary>
    private float GetLargestPortalSize()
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
