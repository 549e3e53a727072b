namespace Frameward.Game.Battle.Flow;

public partial class BattleManager
{
    private static readonly Vec2[] _moveVectors = [new(1, 0), new(1, 1), new(0, 1), new(-1, 1), new(-1, 0), new(-1, -1), new(0, -1), new(1, -1)];

    /// <summary>Where the player's stick points; the zero vector when it is let go.</summary>
    public void ActorMove(Vec2 dir) => HeroMove(BattleMain.Instance.BattleScene?.MainActor, dir, true);

    /// <summary>Moves a hero in that one of the eight directions which is nearest.</summary>
    public void HeroMove(BattleHero? hero, Vec2 dir, bool isCheckMain)
    {
        const int sector = 45;
        if (hero == null)
            return;
        int nearest = (int)((Angles.Of(dir.Y, dir.X) + sector / 2f) / sector) % _moveVectors.Length;
        hero.MoveByDir(dir == Vec2.Zero ? dir : _moveVectors[nearest], isCheckMain);
    }

    /// <summary>A skill button goes down or up, is dragged, or breaks its skill off; angle is in whole degrees.</summary>
    public void FreeSkill(SKILL_SLOT slot, InputStatus status, int angle)
    {
        if (BattleMain.Instance.Battle?.GetBattleFlow() != BATTLE_FLOW_TYPE.Battle)
            return;
        if (Enum.IsDefined(slot))
            InputManager.Instance.DoBattleInputCmd(InputCmd.Attack, status, angle, (int)slot);
        else
            GameLog.LogWarning("skill slot is not define! slot: " + slot);
    }

    /// <summary>Tells the scripted interface of a hero's HP.</summary>
    public void UpdateRoleHpInfo(ulong roleId, int curHp, int maxHp, long shiled)
    {
    }

    /// <summary>Asks the server whether the own hero may use an item. A watcher's main hero is another player's, so it asks nothing.</summary>
    public void ReqUseItem(BattleItem item)
    {
        if (m_BattleEntrance is WatchBattleEntrance)
            return;
        item.IsNetLock = true;
        if (!NetLogicBattle.Instance.C2S_ReqUseItem(item.ConfigId))
            item.IsNetLock = false;
    }
}
