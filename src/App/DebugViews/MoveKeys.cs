using Netprotocol;

namespace Frameward.App.DebugViews;

/// <summary>Keys for trying out how the own hero moves, while it cannot do all that by its skills: space jumps, shift walks.</summary>
/// <remarks>Debugging only, and only in battles of this machine: what they do runs as a frame command, but one that no server knows.</remarks>
public sealed class MoveKeys : Component
{
    private const int JumpForce = 9000; // thousandths of a metre a second

    private sealed class Order(Action<BattleHero> order) : FrameSyncCmd
    {
        public override FRAMESYNC_CMD_ID GetCmdId() => FRAMESYNC_CMD_ID.CmdMax;

        public override void FireCommand()
        {
            if (GetHero() is { } hero)
                order(hero);
        }
    }

    private Vec2 _way;
    private bool _walks;

    protected override void EachLateFrame()
    {
        if (FrameSyncMgr.Instance.SyncMode != FRAMESYNC_MODE.LocalFrameSync || BattleMain.Instance.BattleScene?.MainActor is not { } hero)
            return;
        if (Input.Down(Key.Space))
            FrameSyncMgr.Instance.SendFrameCommand(new Order(Jump));

        // The stick always runs, so a walk is ordered anew after each of its commands.
        bool walks = Input.Held(Key.LeftShift);
        if ((walks || _walks) && (walks, hero.MainHeroMoveDir) != (_walks, _way))
            FrameSyncMgr.Instance.SendFrameCommand(new Order(walks ? Walk : Run));
        (_walks, _way) = (walks, hero.MainHeroMoveDir);
    }

    private static void Jump(BattleHero hero)
    {
        if (hero.IsAboveBirthY())
            return;
        hero.ActionStateController.EnterState(ACTION_STATE.Air, [EventArg.Of(hero.GetAirParam() with { yForce = JumpForce })], true);
        hero.SetMoveDirty(true);
    }

    private static void Walk(BattleHero hero) => ChangePace(hero, isRun: false);
    private static void Run(BattleHero hero) => ChangePace(hero, isRun: true);

    private static void ChangePace(BattleHero hero, bool isRun)
    {
        if (!hero.IsWillMove())
            return;
        var angle = hero.Angle;
        hero.StopMove();
        hero.Move(angle, isRun, false);
    }
}
