using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.Statistics;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.LuaHost;
using Newtonsoft.Json;

namespace Frameward.Game.Battle.Flow.Modes;

// A tavern: each player leads its characters in turn. Hits fill a side's energy, which turns into the beans that special skills cost.
public partial class PVPBattle
{
    /// <summary>Players have uids above this; the characters that they lead in turn have not.</summary>
    public const ulong m_ControlRoleUidRange = 10000;

    private readonly TavernSide _redTavern = new(), _blueTavern = new();
    private readonly List<int> _specialSlots = [];
    private readonly List<bool> _specialStates = [];

    private int m_MaxEnergyLine, m_MaxEnergyBean;
    private FFactor m_NormalRate = FFactor.zero, m_SkillRate = FFactor.zero, m_HurtRate = FFactor.zero;
    private int[]? m_NormalSkillId;
    private string? m_BattleResult;

    /// <summary>This client's player, while the roster follows the characters.</summary>
    private BattlePlayer? m_PlayerSelf;

    private int m_BeatNumber;

    /// <summary>The cards of the winning team as JSON, once the battle is over.</summary>
    public string? BattleResult => m_BattleResult;

    /// <summary>The own side's knockouts since it last lost a character.</summary>
    public int GetBeatNumber() => m_BeatNumber;

    /// <summary>A hit gives energy to both sides. What a summon deals counts for its master.</summary>
    public void TavrenEnergyChange(int casterEntityId, int targetEntityId, int value, int skillId)
    {
        var scene = GetBattleScene();
        if (scene?.GetUnit<BattleActor>(casterEntityId)?.GetMaster() is BattleHero master)
            AddEnergy(master.EntityIndex, value * (skillId != 0 && m_NormalSkillId.AsSpan().Contains(skillId) ? m_NormalRate : m_SkillRate));
        if (scene?.GetUnit<BattleHero>(targetEntityId) != null)
            AddEnergy(targetEntityId, value * m_HurtRate);
    }

    public void AddEnergy(int entityId, int energy)
    {
        if (energy == 0 || m_MaxEnergyLine <= 0 || FindFighter(entityId) is not { } hero)
            return;
        var side = TavernOf(hero);
        int beans = side.Beans;
        AddEnergy(energy, ref side.Line, ref side.Beans);
        ShowEnergy(hero, side);
        if (side.Beans != beans)
            ChangeTavrenSkillStatus(hero);
    }

    /// <summary>A side with too few beans spends none.</summary>
    public void CostEnergyBean(int entityId, int num)
    {
        if (FindFighter(entityId) is not { } hero || TavernOf(hero) is var side && side.Beans < num)
            return;
        side.Beans -= num;
        ShowEnergy(hero, side);
        ChangeTavrenSkillStatus(hero);
    }

    /// <summary>Lights the buttons of the special skills that a hero can pay for, and darkens the others.</summary>
    public void ChangeTavrenSkillStatus(BattleHero? hero)
    {
        if (hero?.JobConfig?.tavrenSkillss is not { } specials)
            return;
        _specialSlots.Clear();
        _specialStates.Clear();
        var dark = hero.SkillController.m_SlotDisableIconList;
        foreach (var special in specials)
        {
            bool isAvailable = IsAvailable(hero, special);
            _specialSlots.Add(special.slotId);
            _specialStates.Add(isAvailable);
            if (isAvailable)
                dark.Remove(special.slotId);
            else if (!dark.Contains(special.slotId))
                dark.Add(special.slotId);
        }
        if (hero.IsMainActor())
            GameLuaBridge.UpdateTavrenSkillStatus(_specialSlots, _specialStates);
    }

    /// <summary>Whether the own hero's special skills are available, by slot.</summary>
    public Dictionary<int, bool> GetTavrenSkillStatus()
    {
        var status = new Dictionary<int, bool>();
        if (GetBattleScene()?.MainActor is { JobConfig.tavrenSkillss: { } specials } hero)
            foreach (var special in specials)
                status[special.slotId] = IsAvailable(hero, special);
        return status;
    }

    /// <summary>An agent has no dark button to keep it from a special skill that its side cannot pay for.</summary>
    internal bool CanPayFor(BattleHero hero, BattleSkill skill) => !skill.m_IsTavrenSkill || TavernOf(hero).Beans >= skill.m_TavrenCostEnergyBean;

    private void InitTavren()
    {
        var global = Global;
        (m_MaxEnergyLine, m_MaxEnergyBean, m_NormalSkillId) = (global.tavrenEnergyLineMax, global.tavrenEnergyBeanMax, global.normalSkillIDs);
        m_NormalRate = new FFactor(global.normalRate, 1000);
        m_SkillRate = new FFactor(global.skillRate, 1000);
        m_HurtRate = new FFactor(global.hitRate, 1000);
    }

    /// <summary>Lets the commands of each side's player reach whichever of its characters fights. Both sides alike, or their clients would differ.</summary>
    private void HandCharactersToHolders()
    {
        var players = Roster.GetAllPlayers();
        _redTavern.Holder = BattleStatistics.FindHolder(players, UNIT_CAMP.Hero)?.Data;
        _blueTavern.Holder = BattleStatistics.FindHolder(players, UNIT_CAMP.Enemy)?.Data;
        foreach (var player in players)
        {
            var (data, holder) = (player.Data!, (IsRed(player) ? _redTavern : _blueTavern).Holder);
            player.IsMain = data.Camp == m_campSelf;
            data.Seat = holder?.Seat ?? -1;
            if (holder is { IsRobot: false })
                data.IsRobot = false;
        }
    }

    private TavernSide TavernOf(BattleHero hero) => IsRed(hero) ? _redTavern : _blueTavern;

    private BattleHero? FindFighter(int entityId) => Find(m_ListSceneRed, entityId) ?? Find(m_ListSceneBlue, entityId);

    private static BattleHero? Find(List<BattleHero> heroes, int entityId) => heroes.Find(entityId, static (hero, id) => hero.EntityIndex == id);

    /// <summary>With all its beans a side gathers nothing. A loss takes no bean back.</summary>
    private void AddEnergy(int energy, ref int energyLine, ref int energyBean)
    {
        long line = (long)energyLine + energy;
        for (; line >= m_MaxEnergyLine && energyBean < m_MaxEnergyBean; line -= m_MaxEnergyLine)
            energyBean++;
        energyLine = energyBean >= m_MaxEnergyBean ? 0 : (int)line;
    }

    private void ShowEnergy(BattleHero hero, TavernSide side) => GameLuaBridge.UpdateTavrenEnergy(hero.GetRoleId(), side.Line, m_MaxEnergyLine, side.Beans);

    /// <summary>The follow-up of a special skill is paid for already.</summary>
    private bool IsAvailable(BattleHero hero, JobConfig.TavrenSkills special) => TavernOf(hero).Beans >= special.beanCost
        || hero.GetSkillWithId(special.skill1, false, true) is { IsInQtePhase: true } skill && skill.IsQteSource();

    private void ShowOwnSkills()
    {
        foreach (var hero in OwnFighters)
        {
            hero.ResetSkills(false);
            hero.InitSkillJoystick();
        }
        ChangeTavrenSkillStatus(GetOwnSideInBattle());
    }

    private void FinishCountDownWaitTimeTavren()
    {
        OpenRound();
        foreach (var side in new[] { _redTavern, _blueTavern })
            side.LastHurt = side.Holder is { } holder ? GetHurtAmount(holder.Uid) : 0;
    }

    private void OnDeathTavren(BattleHero hero)
    {
        if (m_IsTimeOut || !m_IsInBattle)
            return;
        m_BeatNumber = hero.PlayerData?.Camp == m_campSelf ? 0 : m_BeatNumber + 1;
        TakeOutOfFight(hero);
        EndRoundOfEmptySide();
    }

    /// <summary>All rounds that could still come count against the one who leaves.</summary>
    private void OnHeroLeaveTavren(BattleHero hero)
    {
        if (_isOver)
            return;
        m_CurrentRedResult = IsRed(hero) ? BATTLE_FINISHTYPE.Failure : BATTLE_FINISHTYPE.Win;
        while (m_ListRoundResult.Count < m_ListAllHeroUIInfo.Count)
            m_ListRoundResult.Add(m_CurrentRedResult);
        BattleOver();
    }

    private void CloseTavern(BATTLE_FINISHTYPE redResult)
    {
        StopFighters();
        if (m_PlayerSelf != null)
        {
            m_PlayerSelf.Hero?.SetCanAction(false);
            Roster.SetMainPlayerByTavren(m_PlayerSelf);
            Roster.AddPlayerByTavren(m_PlayerSelf, (int)m_campSelf);
        }
        SetTavrenUIResult(redResult);
    }

    /// <summary>After a tie each player is shown its own team.</summary>
    private void SetTavrenUIResult(BATTLE_FINISHTYPE redResult)
    {
        bool showsRed = redResult == BATTLE_FINISHTYPE.Tie ? m_campSelf == UNIT_CAMP.Hero : redResult == BATTLE_FINISHTYPE.Win;
        m_BattleResult = JsonConvert.SerializeObject(m_ListAllHeroUIInfo.FindAll(card => card.isRedSide == showsRed));
    }

    /// <summary>What outlasts the characters of one side.</summary>
    private sealed class TavernSide
    {
        public int Line, Beans;

        /// <summary>The player who leads them, and under whose uid their damage is counted.</summary>
        public PlayerData? Holder;

        /// <summary>The damage that the side had dealt when the round began.</summary>
        public long LastHurt;
    }
}
