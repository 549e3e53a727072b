using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Statistics;
using Frameward.Game.Battle.Units.Heroes;

namespace Frameward.Game.Battle.Flow.Modes;

/// <summary>The base class for battles in which the heroes of each team fight one after another.</summary>
/// <remarks>All heroes are created at the start, but wait outside the scene for their turn.</remarks>
public abstract partial class TeamBattle : PVPBattle
{
    /// <summary>The number of heroes per team that fight at the same time.</summary>
    private const int m_OnceCreateNum = 1;

    // Waiting players of each team
    private readonly List<BattlePlayer> m_ListRedSide = [], m_ListBlueSide = [];
    // Players who are entering the scene
    private readonly List<BattlePlayer> m_ListTempCreated = [];
    // Fighting heroes of each team
    protected readonly List<BattleHero> m_ListSceneRed = [], m_ListSceneBlue = [];

    /// <summary>The heroes that were eliminated in this round.</summary>
    protected readonly List<BattleHero> m_ListDeadHeroTemp = [];

    protected readonly List<BattlePlayerUiInfo> m_ListAllHeroUIInfo = [];
    private List<ItemStack>? m_SkillCostItems;
    protected UNIT_CAMP m_campSelf { get; private set; }

    protected IEnumerable<BattlePlayer> WaitingPlayers => m_ListRedSide.Concat(m_ListBlueSide);
    protected List<BattleHero> LocalTeamFighters => m_campSelf == UNIT_CAMP.Hero ? m_ListSceneRed : m_ListSceneBlue;

    public bool PlayerIsInBattle(BattlePlayer player) => player.Hero is { } hero && (m_ListSceneRed.Contains(hero) || m_ListSceneBlue.Contains(hero));
    public bool GetSelfInBattle() => LocalTeamFighters.Exists(IsLocalPlayer);
    public BattleHero? GetOwnSideInBattle() => LocalTeamFighters.Find(static hero => hero.IsMainActor()) ?? LocalTeamFighters.FirstOrDefault();

    /// <summary>Returns the items that the local player's hero can spend on skills. Also works after the hero has been removed from the battle.</summary>
    public IReadOnlyList<ItemStack>? GetMainActiorSkillCostItems() => m_SkillCostItems ?? PlayerManager.GetMainPlayer()?.Hero?.SkillCostItems;

    /// <summary>
    /// Returns the UI data of all players, starting with those who are currently fighting. Only the HP and the shields of the fighting players are up to date.
    /// </summary>
    public List<BattlePlayerUiInfo> GetOtherHeroUIInfo()
    {
        List<BattlePlayerUiInfo> fightingHeroes = [], others = [];
        foreach (var info in m_ListAllHeroUIInfo)
        {
            var hero = m_ListSceneRed.Concat(m_ListSceneBlue).FirstOrDefault(fighter => fighter.GetRoleId() == info.roleId);
            if (hero != null)
                (info.maxHp, info.curHp, info.shiled) = (hero.Attr.GetMaxHp(), hero.Attr.HP, hero.ShieldController.AllShieldHP);
            (hero != null ? fightingHeroes : others).Add(info);
        }
        return [.. fightingHeroes, .. others];
    }

    public override void Dispose()
    {
        // The scene does not dispose waiting heroes, because they are not in its hero list. Dispose them here, while the scene still exists.
        foreach (var player in WaitingPlayers)
            player.Hero?.Dispose();
        base.Dispose();
        Dispose3v3();
    }

    public virtual void Dispose3v3()
    {
        System.Collections.IList[] lists =
            [m_ListRedSide, m_ListBlueSide, m_ListTempCreated, m_ListSceneRed, m_ListSceneBlue, m_ListDeadHeroTemp, m_ListAllHeroUIInfo, m_ListRoundResult];
        foreach (var list in lists)
            list.Clear();
        m_SkillCostItems = null;
    }

    /// <summary>Returns whether the hero has the local player's uid. In tavern battles, this excludes the other heroes that the player controls.</summary>
    protected static bool IsLocalPlayer(BattleHero hero) => hero.GetUid() == ClientPlayer.PlayerId;

    protected override void CreatePlayers()
    {
        PlayerManager.InitPlayers();
        m_campSelf = PlayerManager.GetMainPlayer()?.Data?.Camp ?? UNIT_CAMP.Hero;
        m_BattleStatistics = new BattleStatistics(PlayerManager.GetAllPlayers());
        CreateTeams();
        GetBattleScene()!.ClearAllHeroBy3v3();
        CreateBothPlayer(m_OnceCreateNum, m_OnceCreateNum);
    }

    /// <summary>Creates the heroes of all players and assigns them to the teams.</summary>
    protected virtual void CreateTeams()
    {
        foreach (var player in PlayerManager.GetAllPlayers())
        {
            (IsOnRedTeam(player) ? m_ListRedSide : m_ListBlueSide).Add(player);
            CreatePlayer(player);
            // Ignore commands for waiting heroes. They could otherwise attack from outside the scene or during the countdown.
            player.Hero!.SetCanAction(false);
            m_ListAllHeroUIInfo.Add(GetUIInfo(player));
        }
    }

    protected override void OnCreatePlayersFinished()
    {
        var scene = GetBattleScene()!;
        foreach (var player in m_ListTempCreated)
        {
            var hero = player.Hero!;
            OnHeroEnteringFight(player);
            scene.AddHeroBy3v3(hero, ShouldTakeControlOfHero(player));
            hero.AllHerosCreated();
            hero.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnEnterScene, (int)scene.GetSceneType());
        }
        m_ListTempCreated.Clear();
    }

    /// <summary>Called when a player's hero enters the fight, before the hero is added to the scene.</summary>
    protected virtual void OnHeroEnteringFight(BattlePlayer player) { }

    /// <summary>
    /// Returns whether the local player takes control of a hero that enters the fight. False by default, because in 3v3 battles each player already controls
    /// their own hero.
    /// </summary>
    protected virtual bool ShouldTakeControlOfHero(BattlePlayer player) => false;

    private static BattlePlayerUiInfo GetUIInfo(BattlePlayer player)
    {
        var info = BattleManager.CreatePlayerUiInfo(player.Hero)!;
        // Leave the HP at 0 here. GetOtherHeroUIInfo fills it in for players who are currently fighting.
        (info.maxHp, info.curHp, info.isRedSide) = (0, 0, IsOnRedTeam(player));
        return info;
    }

    private void CreateBothPlayer(int countRed, int countBlue)
    {
        CreateSidePlayer(m_ListRedSide, m_ListSceneRed, countRed);
        CreateSidePlayer(m_ListBlueSide, m_ListSceneBlue, countBlue);
        OnCreatePlayersFinished();
    }

    private void CreateSidePlayer(List<BattlePlayer> waitingPlayers, List<BattleHero> fightingHeroes, int count)
    {
        for (; count > 0 && waitingPlayers is [var next, ..]; count--)
        {
            waitingPlayers.RemoveAt(0);
            m_ListTempCreated.Add(next);
            fightingHeroes.Add(next.Hero!);
        }
    }
}
