using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Statistics;
using Frameward.Game.Battle.Units.Heroes;

namespace Frameward.Game.Battle.Flow.Modes;

// Who is where in a team battle. All heroes are made at the start, and wait outside the scene until it is their turn.
public partial class PVPBattle
{
    /// <summary>Heroes of each side on the field at once.</summary>
    private const int m_OnceCreateNum = 1;

    // Who waits, who is just stepping in, and who fights
    private readonly List<BattlePlayer> m_ListRedSide = [], m_ListBlueSide = [];
    private readonly List<BattlePlayer> m_ListTempCreated = [];
    private readonly List<BattleHero> m_ListSceneRed = [], m_ListSceneBlue = [];

    /// <summary>Who has left the fight in this round.</summary>
    private readonly List<BattleHero> m_ListDeadHeroTemp = [];

    private readonly List<BattlePlayerUiInfo> m_ListAllHeroUIInfo = [];
    private readonly List<BattlePlayer> m_ListHeroLeave = [];
    private List<HeldItem>? m_SkillCostItems;
    private UNIT_CAMP m_campSelf;

    private List<BattleHero> OwnFighters => m_campSelf == UNIT_CAMP.Hero ? m_ListSceneRed : m_ListSceneBlue;

    public bool PlayerIsInBattle(BattlePlayer player) => player.Hero is { } hero && (m_ListSceneRed.Contains(hero) || m_ListSceneBlue.Contains(hero));
    public bool GetIsOffline(BattlePlayer player) => m_ListHeroLeave.Contains(player);
    public bool GetSelfInBattle() => OwnFighters.Exists(IsSelf);
    public BattleHero? GetOwnSideInBattle() => OwnFighters.Find(static hero => hero.IsMainActor()) ?? OwnFighters.FirstOrDefault();

    /// <summary>What the own hero held when it left the field, or holds while it is still there.</summary>
    public IReadOnlyList<HeldItem>? GetMainActiorSkillCostItems() => m_SkillCostItems ?? Roster.GetMainPlayer()?.Hero?.SkillCostItems;

    /// <summary>All players: first those who fight, with their HP, and last those who are out.</summary>
    public List<BattlePlayerUiInfo> GetOtherHeroUIInfo()
    {
        List<BattlePlayerUiInfo> fighting = [], others = [];
        foreach (var info in m_ListAllHeroUIInfo)
        {
            var hero = m_ListSceneRed.Concat(m_ListSceneBlue).FirstOrDefault(fighter => fighter.GetRoleId() == info.roleId);
            if (hero != null)
                (info.maxHp, info.curHp) = (hero.Attr.GetMaxHp(), hero.Attr.HP);
            (hero != null ? fighting : others).Add(info);
        }
        return [.. fighting, .. others];
    }

    public void Dispose3v3()
    {
        System.Collections.IList[] lists =
        [
            m_ListRedSide, m_ListBlueSide, m_ListTempCreated, m_ListSceneRed, m_ListSceneBlue, m_ListDeadHeroTemp,
            m_ListAllHeroUIInfo, m_ListHeroLeave, m_ListRoundResult, m_ListBuffs, m_ListBuffWeight,
        ];
        foreach (var list in lists)
            list.Clear();
        m_DicGetSupportNum.Clear();
        m_DicGetBuffNum.Clear();
        m_DicKillNum.Clear();
        (m_DicIsOwnSideHurtMax, m_SkillCostItems, m_NormalSkillId, m_PlayerSelf) = (null, null, null, null);
    }

    private static bool IsSelf(BattleHero hero) => hero.GetUid() == ClientPlayer.PlayerId;

    private void Init3v3()
    {
        m_CurrentRedResult = BATTLE_FINISHTYPE.Tie;
        if (m_Is3v3Level)
            InitSupport();
        else
            InitTavren();
    }

    private void CreatePlayers3v3()
    {
        Roster.InitPlayers();
        m_campSelf = Roster.GetMainPlayer()?.Data?.Camp ?? UNIT_CAMP.Hero;
        m_BattleStatistics = new BattleStatistics(Roster.GetAllPlayers());
        if (m_IsTavrenPvp)
            HandCharactersToHolders();
        foreach (var player in Roster.GetAllPlayers())
            Enqueue(player);
        if (m_IsTavrenPvp)
        {
            m_PlayerSelf = Roster.GetMainPlayer();
            Roster.ResetDataByTavren();
        }
        GetBattleScene()!.ClearAllHeroBy3v3();
        CreateBothPlayer(m_OnceCreateNum, m_OnceCreateNum);
    }

    private void Enqueue(BattlePlayer player)
    {
        (IsRed(player) ? m_ListRedSide : m_ListBlueSide).Add(player);
        CreatePlayer(player);
        var hero = player.Hero!;
        // Until its round begins: a blow from outside the scene, or in the count-down, would meet one who cannot answer.
        hero.SetCanAction(false);
        if (m_IsTavrenPvp)
            BattleManager.MakeReady(hero); // it may not be in the roster when the battle starts
        m_ListAllHeroUIInfo.Add(GetUIInfo(player));
    }

    private static BattlePlayerUiInfo GetUIInfo(BattlePlayer player)
    {
        var (data, hero) = (player.Data!, player.Hero!);
        return new BattlePlayerUiInfo
        {
            roleId = data.RoleId,
            level = data.RoleLevel,
            shiled = hero.ShieldController.AllShieldHP,
            jobId = data.jobConfig?.id ?? 0,
            name = data.RoleName,
            headIcon = data.IsBattleFashion ? data.BattleFashionHeadIcon : null,
            entityId = hero.EntityIndex,
            seat = data.Seat,
            isRedSide = IsRed(player),
        };
    }

    private void CreateBothPlayer(int countRed, int countBlue)
    {
        CreateSidePlayer(m_ListRedSide, m_ListSceneRed, countRed);
        CreateSidePlayer(m_ListBlueSide, m_ListSceneBlue, countBlue);
        OnCreatePlayersFinished();
    }

    private void CreateSidePlayer(List<BattlePlayer> waiting, List<BattleHero> fighting, int count)
    {
        for (; count > 0 && waiting is [var next, ..]; count--)
        {
            waiting.RemoveAt(0);
            m_ListTempCreated.Add(next);
            fighting.Add(next.Hero!);
        }
    }

    private void SendInNewFighters()
    {
        var scene = GetBattleScene()!;
        foreach (var player in m_ListTempCreated)
        {
            var hero = player.Hero!;
            if (m_IsTavrenPvp)
                Roster.AddPlayerByTavren(player, (int)m_campSelf);
            scene.AddHeroBy3v3(hero, m_IsTavrenPvp && player.Data!.Camp == m_campSelf);
            hero.AllHerosCreated();
            hero.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnEnterScene, (int)scene.GetSceneType());
        }
        m_ListTempCreated.Clear();
        if (m_Is3v3Level)
            m_SelfInBattle = m_ListSceneRed.Exists(IsSelf) || m_ListSceneBlue.Exists(IsSelf);
    }
}
