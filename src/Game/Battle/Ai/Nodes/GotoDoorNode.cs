using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.LevelFiles;

namespace Frameward.Game.Battle.Ai.Nodes;

/// <summary>Steers a hero to the room's exit, as a stick would.</summary>
public sealed class GotoDoorNode(MainAgent agent) : WalkingNode(agent)
{
    private const int OffsetStep = 50, MostOffset = 30000;

    private bool canExit;

    protected override TreeStatus OnStatus => DoneIf(canExit);

    protected override void OnEnter(BattleUnit? target, ReadOnlySpan<EventArg> param)
    {
        var portal = _self is BattleHero ? _self.CurScene.GetPlayerAIPortalPos() : null;
        canExit = portal == null;
        if (portal == null)
            return;
        _targetPos = portal.GetPosition();
        if (portal.GetDir() != LevelScenePortalDirType.Right)
            return;
        for (int shift = 0; shift < MostOffset && _self.CurScene.BlockData.IsInBlock(_targetPos); shift += OffsetStep)
            _targetPos.x -= OffsetStep;
    }

    protected override void OnUpdate(int frame)
    {
        if (canExit || _self is not BattleHero hero)
            return;
        var way = _targetPos - hero.GetPosition();
        var stick = new Vec2(Stick(way.x), Stick(way.z));
        BattleManager.Instance.HeroMove(hero, stick, false);
        hero.UpdateMoveCmd(true);
        // Near in x and in z is there, though it may be farther across: the stick would rest for ever.
        if (!HasArrived && stick != Vec2.Zero)
            return;
        canExit = true;
        hero.StopMove();
    }

    private static int Stick(int way) => Math.Abs(way) > Close ? Math.Sign(way) : 0;
}
