using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Buffs;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;

namespace Frameward.Game.Battle.Flow;

// Tools for testing levels. They bypass frame sync, which breaks replays of the battle.
public partial class BattleManager
{
    /// <summary>The distance within which <see cref="KillEnemiesAround"/> kills enemies, in thousandths of a world unit.</summary>
    private const int KillRadius = 100000;

    /// <summary>Kills the enemies near the local player's hero, or near the current fighter of the player's team in a 3v3 battle.</summary>
    public void ToolKillAllMonster() => KillEnemiesAround(GetActiveHeroOfLocalTeam());

    /// <summary>Kills all monsters owned by the local player's hero, or by the current fighter of the player's team in a 3v3 battle.</summary>
    public void ToolKillMySommon()
    {
        GameLog.Log("BattleRemote: Kill My Sommon");
        if (GetActiveHeroOfLocalTeam() is not { } own)
            return;
        foreach (var servant in GetOwnedMonsters(own))
            servant.SuperKill(false, true);
    }

    /// <summary>Kills the local player's hero, or the current fighter of the player's team in a 3v3 battle.</summary>
    public void ToolKillMySelf()
    {
        GameLog.Log("BattleRemote: KillMyself");
        GetActiveHeroOfLocalTeam()?.SuperKill(false, true);
    }

    /// <summary>Revives the local player's hero, or the current fighter of the player's team in a 3v3 battle.</summary>
    public void ToolRebornMySelf()
    {
        GameLog.Log("BattleRemote: RebornMySelf");
        GetActiveHeroOfLocalTeam()?.Rebirth();
    }

    /// <summary>Adds a buff, optionally after a delay in ms. An entity id of 0 stands for the local player's hero.</summary>
    public void ToolAddBuff(int casterEntityId, int vitimEntityId, int buffId, int buffTime, int buffAddDelay)
    {
        if (FindActorForDebugCommand(casterEntityId) is not { } caster || FindActorForDebugCommand(vitimEntityId) is not { } victim)
            return;
        if (buffAddDelay < 1)
            Add();
        else
            BTimerManager.Instance.AddLogicTimer("BattleRemoteEditorAddBuff", FFactor.one * buffAddDelay, Add);

        void Add() => BuffControl.TryAddBuff(buffId, 0, buffTime, caster, victim, false, null);
    }

    /// <summary>Enables a buff.</summary>
    public void ToolEnableBuff(int vitimEntityId, int buffId) =>
        FindActorForDebugCommand(vitimEntityId)?.BuffController.GetBuffWithId(buffId)?.BuffEnable(true);

    /// <summary>
    /// Disables the effect of a buff until ToolEnableBuff is called or another buff on the unit starts or ends. The remaining time of the buff continues to
    /// count down.
    /// </summary>
    public void ToolDisableBuff(int vitimEntityId, int buffId) =>
        FindActorForDebugCommand(vitimEntityId)?.BuffController.GetBuffWithId(buffId)?.BuffEnable(false);

    /// <summary>Starts the given phase of the room.</summary>
    public void ToolGotoDestPhase(int phaseId) => CurScene?.GotoDestPhase(phaseId);

    /// <summary>Wins the battle and reports all monsters in the level as killed.</summary>
    public void ToolWinBattle()
    {
        foreach (var monster in BattleMain.Instance.LevelData?.GetAllMonsters() ?? [])
            CurScene?.RecordDeathAndPendingDrops(monster.uid, CurScene.MainActor?.GetPosition() ?? default);
        ReqWinBattle();
    }

    /// <param name="type">0 for the local player's hero, 1 for all visible monsters, 2 for all other heroes.</param>
    public void ToolModifyAttr(int type, int mainType, int subType, float attrChangeValue)
    {
        foreach (var attr in GetDebugTargetAttributes(type))
            attr.OverlayFix(mainType, subType, attrChangeValue);
    }

    /// <inheritdoc cref="ToolModifyAttr"/>
    public void ToolClearAndSetAttr(int type, int mainType, int subType, float attrChangeValue)
    {
        foreach (var attr in GetDebugTargetAttributes(type))
        {
            bool isHpScaledWithMaxHp = attr.IsPrepareMaxHpChange;
            attr.ClearAttr(mainType, subType);
            attr.SetOriginProperty(mainType, subType, FFactor.NewVFactorF1000(attrChangeValue));
            attr.ResetHpAndMp();
            attr.IsPrepareMaxHpChange = isHpScaledWithMaxHp;
        }
    }

    /// <summary>Unused. Enables the AI of all heroes and ignores the argument.</summary>
    internal void CheckEliteFinishRoleState(bool isIdle) => CurScene?.SetAllHeroAiEnable(true);

    /// <summary>Unused. Enables the AI of all heroes.</summary>
    internal void EliteRoleEnterIdle(int eventType, ReadOnlySpan<EventArg> eventObject) => CheckEliteFinishRoleState(true);

    /// <summary>
    /// Deals lethal damage to all enemies near the given hero, in all scene layers. Invulnerable or shielded enemies can survive. In online battles, all
    /// clients must pass the same hero.
    /// </summary>
    internal static void KillEnemiesAround(BattleHero? hero)
    {
        if (hero == null)
            return;
        List<BattleUnit> enemies = [];
        CurScene?.GetAllEnemyDis3D(hero.Camp, hero.GetPosition(), enemies, KillRadius, LayerSceneTag.Layer0);
        foreach (var enemy in enemies)
            enemy.SuperKill(false, true);
    }

    private static BattleActor? FindActorForDebugCommand(int entityId) => entityId == 0 ? MainActor : CurScene?.GetUnit<BattleActor>(entityId);

    private static List<BattleAttribute> GetDebugTargetAttributes(int type) => (type, CurScene) switch
    {
        (0, { MainActor: { } own }) => [own.Attr],
        (1, { } scene) => [.. scene.GetAllMonster().Where(monster => monster.monsterType != MONSTER_TYPE.Invisible).Select(monster => monster.Attr)],
        (2, { } scene) => [.. scene.GetAllHeros().Where(hero => hero != scene.MainActor).Select(hero => hero.Attr)],
        _ => [],
    };
}
