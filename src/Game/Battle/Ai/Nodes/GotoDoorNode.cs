using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.LevelFiles;

namespace Frameward.Game.Battle.Ai.Nodes;

/// <summary>
/// Moves a hero to the room's portal by simulating stick input. The hero does not go through the portal alone, because the party changes rooms together. Uses
/// pathfinding if the hero is blocked.
/// </summary>
public sealed class GotoDoorNode(MainAgent agent) : WalkingNode(agent)
{
    private const int OffsetStep = 50, MaxTargetShift = 30000;

    /// <summary>The stopping distance for small portals (0.15 m). With a smaller value, heroes could run past the portal.</summary>
    private const int PortalArrivalDistance = 1500;

    private BattleRegion? _portal;
    private bool canExit;

    protected override TreeStatus OnStatus => ToTreeStatus(canExit);

    protected override void OnEnter(BattleUnit? target, ReadOnlySpan<EventArg> param)
    {
        _portal = _self is BattleHero ? _self.CurScene.GetPlayerAIPortalPos() : null;
        canExit = _portal == null;
        if (_portal == null)
            return;
        PrepareToWalk(usePathFinding: false);
        _targetPos = _portal.GetPosition();
        if (_portal.GetDir() != LevelScenePortalDirType.Right)
            return;
        for (int totalOffset = 0; totalOffset < MaxTargetShift && _self.CurScene.BlockData.IsInBlock(_targetPos); totalOffset += OffsetStep)
            _targetPos.x -= OffsetStep;
    }

    protected override void OnUpdate(int frame)
    {
        if (canExit || _portal == null || _self is not BattleHero hero || hero.SkillController.IsPlayerPreparingSkill)
            return;
        if (TryTakeDetour(frame))
            return;
        var offset = _targetPos - hero.GetPosition();
        var stickDirection = GetStickDirection(offset, ArrivalDistance);
        // A zero stick direction means that the hero is close enough on both axes.
        bool isAtPortal = HasArrived || stickDirection == Vec2.Zero;
        if (isAtPortal && !_portal.IsInRegion(hero.GetPosition()))
        {
            stickDirection = GetStickDirection(offset, PortalArrivalDistance);
            isAtPortal = stickDirection == Vec2.Zero;
        }
        BattleManager.Instance.HeroMove(hero, stickDirection, false);
        hero.UpdateMoveCmd(true);
        if (!isAtPortal)
            return;
        canExit = true;
        hero.StopMove();
        hero.SetCurrentPortalIfReached(_portal);
    }

    private static Vec2 GetStickDirection(FVector3 offset, int tolerance) =>
        new(GetStickDirection(offset.x, tolerance), GetStickDirection(offset.z, tolerance));
    private static int GetStickDirection(int offset, int tolerance) => Math.Abs(offset) > tolerance ? Math.Sign(offset) : 0;
}
