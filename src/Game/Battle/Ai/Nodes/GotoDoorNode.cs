using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.LevelFiles;

namespace Frameward.Game.Battle.Ai.Nodes;

/// <summary>Steers a hero to the room's exit, as a stick would, and round whatever is in the way.</summary>
public sealed class GotoDoorNode(MainAgent agent) : WalkingNode(agent)
{
    private const int OffsetStep = 50, MostOffset = 30000;

    /// <summary>So near the hero goes to a portal that is smaller than <see cref="WalkingNode.Close"/>. His steps must not carry him past.</summary>
    private const int Nearest = 1500;

    private BattleRegion? _portal;
    private bool canExit;

    protected override TreeStatus OnStatus => DoneIf(canExit);

    protected override void OnEnter(BattleUnit? target, ReadOnlySpan<EventArg> param)
    {
        _portal = _self is BattleHero ? _self.CurScene.GetPlayerAIPortalPos() : null;
        canExit = _portal == null;
        if (_portal == null)
            return;
        SetOut(findsPath: false);
        _targetPos = _portal.GetPosition();
        if (_portal.GetDir() != LevelScenePortalDirType.Right)
            return;
        for (int shift = 0; shift < MostOffset && _self.CurScene.BlockData.IsInBlock(_targetPos); shift += OffsetStep)
            _targetPos.x -= OffsetStep;
    }

    protected override void OnUpdate(int frame)
    {
        if (canExit || _portal == null || _self is not BattleHero hero || hero.SkillController.IsPreparedByHand)
            return;
        if (GoRound(frame))
            return;
        var way = _targetPos - hero.GetPosition();
        var stick = Stick(way, Close);
        // Near in x and in z is there, though it may be farther across: the stick would rest for ever.
        bool isThere = HasArrived || stick == Vec2.Zero;
        if (isThere && !_portal.IsInRegion(hero.GetPosition()))
        {
            stick = Stick(way, Nearest);
            isThere = stick == Vec2.Zero;
        }
        BattleManager.Instance.HeroMove(hero, stick, false);
        hero.UpdateMoveCmd(true);
        if (!isThere)
            return;
        canExit = true;
        hero.StopMove();
        hero.WaitAt(_portal);
    }

    private static Vec2 Stick(FVector3 way, int close) => new(Stick(way.x, close), Stick(way.z, close));
    private static int Stick(int way, int close) => Math.Abs(way) > close ? Math.Sign(way) : 0;
}
