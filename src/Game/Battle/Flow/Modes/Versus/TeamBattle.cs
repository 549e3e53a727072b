using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Statistics;
using Frameward.Game.Battle.Units.Heroes;

namespace Frameward.Game.Battle.Flow.Modes;

/// <summary>Teams whose heroes fight one after another, round by round.</summary>
/// <remarks>This file tells who is where. All heroes are made at the start, and wait outside the scene until it is their turn.</remarks>
public abstract partial class TeamBattle : PVPBattle
{
    /// <summary>Heroes of each side on the field at once.</summary>
    private const int m_OnceCreateNum = 1;

    // Who waits, who is just stepping in, and who fights
    private readonly List<BattlePlayer> m_ListRedSide = [], m_ListBlueSide = [];
    private readonly List<BattlePlayer> m_ListTempCreated = [];
    protected readonly List<BattleHero> m_ListSceneRed = [], m_ListSceneBlue = [];

    /// <summary>Who has left the fight in this round.</summary>
    protected readonly List<BattleHero> m_ListDeadHeroTemp = [];

    protected readonly List<BattlePlayerUiInfo> m_ListAllHeroUIInfo = [];
    private List<ItemStack>? m_SkillCostItems;
    protected UNIT_CAMP m_campSelf { get; private set; }

    protected IEnumerable<BattlePlayer> WaitingPlayers => m_ListRedSide.Concat(m_ListBlueSide);
    protected List<BattleHero> LocalTeamFighters => m_campSelf == UNIT_CAMP.Hero ? m_ListSceneRed : m_ListSceneBlue;

    public bool PlayerIsInBattle(BattlePlayer player) => player.Hero is { } hero && (m_ListSceneRed.Contains(hero) || m_ListSceneBlue.Contains(hero));
    public bool GetSelfInBattle() => LocalTeamFighters.Exists(IsLocalPlayer);
    public BattleHero? GetOwnSideInBattle() => LocalTeamFighters.Find(static hero => hero.IsMainActor()) ?? LocalTeamFighters.FirstOrDefault();

    /// <summary>What the own hero held when it left the field, or holds while it is still there.</summary>
    public IReadOnlyList<ItemStack>? GetMainActiorSkillCostItems() => m_SkillCostItems ?? PlayerManager.GetMainPlayer()?.Hero?.SkillCostItems;

    /// <summary>All players: first those who fight, with their HP, and last those who are out.</summary>
    public List<BattlePlayerUiInfo> GetOtherHeroUIInfo()
    {
        List<BattlePlayerUiInfo> fightingHeroes = [], others = [];
        foreach (var info in m_ListAllHeroUIInfo)
        {
            var hero = m_ListSceneRed.Concat(m_ListSceneBlue).FirstOrDefault(fighter => fighter.GetRoleId() == info.roleId);
            if (hero != null)
                (info.maxHp, info.curHp) = (hero.Attr.GetMaxHp(), hero.Attr.HP);
            (hero != null ? fightingHeroes : others).Add(info);
        }
        return [.. fightingHeroes, .. others];
    }

    public override void Dispose()
    {
        // First, while their room stands: it does not know the heroes who still wait.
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

    /// <summary>Makes the heroes of all players in the roster.</summary>
    protected virtual void CreateTeams()
    {
        foreach (var player in PlayerManager.GetAllPlayers())
        {
            (IsRed(player) ? m_ListRedSide : m_ListBlueSide).Add(player);
            CreatePlayer(player);
            // Until its round begins: a blow from outside the scene, or in the count-down, would meet one who cannot answer.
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
            scene.AddHeroBy3v3(hero, RegisterFighter(player));
            hero.AllHerosCreated();
            hero.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnEnterScene, (int)scene.GetSceneType());
        }
        m_ListTempCreated.Clear();
    }

    /// <summary>A player steps in. True when its hero is from now on this client's.</summary>
    protected virtual bool RegisterFighter(BattlePlayer player) => false;

    private static BattlePlayerUiInfo GetUIInfo(BattlePlayer player)
    {
        var info = BattleManager.Describe(player.Hero)!;
        // HP are told only of those who fight.
        (info.maxHp, info.curHp, info.isRedSide) = (0, 0, IsRed(player));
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
