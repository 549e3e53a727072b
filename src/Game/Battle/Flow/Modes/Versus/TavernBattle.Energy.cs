using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Flow.Modes;

// Hits fill a side's energy, which turns into the beans that special skills cost.
public sealed partial class TavernBattle
{
    private readonly List<int> _specialSkillSlots = [];
    private readonly List<bool> _specialSkillStates = [];

    private int m_MaxEnergyLine, m_MaxEnergyBean;
    private FFactor m_NormalRate = FFactor.zero, m_SkillRate = FFactor.zero, m_HurtRate = FFactor.zero;
    private int[]? m_NormalSkillId;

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
        if (energy == 0 || m_MaxEnergyLine <= 0 || FindFightingHero(entityId) is not { } hero)
            return;
        var team = GetTeam(hero);
        int previousBeans = team.EnergyBeans;
        AddEnergy(energy, ref team.EnergyLine, ref team.EnergyBeans);
        UpdateEnergyView(hero, team);
        if (team.EnergyBeans != previousBeans)
            ChangeTavrenSkillStatus(hero);
    }

    /// <summary>A side with too few beans spends none.</summary>
    public void CostEnergyBean(int entityId, int num)
    {
        if (FindFightingHero(entityId) is not { } hero || GetTeam(hero) is var team && team.EnergyBeans < num)
            return;
        team.EnergyBeans -= num;
        UpdateEnergyView(hero, team);
        ChangeTavrenSkillStatus(hero);
    }

    /// <summary>Lights the buttons of the special skills that a hero can pay for, and darkens the others.</summary>
    public void ChangeTavrenSkillStatus(BattleHero? hero)
    {
        if (hero?.JobConfig?.tavrenSkillss is not { } specials)
            return;
        _specialSkillSlots.Clear();
        _specialSkillStates.Clear();
        var disabledSlots = hero.SkillController.m_SlotDisableIconList;
        foreach (var special in specials)
        {
            bool isAvailable = IsSpecialSkillAvailable(hero, special);
            _specialSkillSlots.Add(special.slotId);
            _specialSkillStates.Add(isAvailable);
            if (isAvailable)
                disabledSlots.Remove(special.slotId);
            else if (!disabledSlots.Contains(special.slotId))
                disabledSlots.Add(special.slotId);
        }
        if (hero.IsMainActor())
            GameLuaBridge.UpdateTavrenSkillStatus(_specialSkillSlots, _specialSkillStates);
    }

    /// <summary>Whether the own hero's special skills are available, by slot.</summary>
    public Dictionary<int, bool> GetTavrenSkillStatus()
    {
        var status = new Dictionary<int, bool>();
        if (GetBattleScene()?.MainActor is { JobConfig.tavrenSkillss: { } specials } hero)
            foreach (var special in specials)
                status[special.slotId] = IsSpecialSkillAvailable(hero, special);
        return status;
    }

    /// <summary>An agent has no dark button to keep it from a special skill that its side cannot pay for.</summary>
    internal bool CanAffordSkill(BattleHero hero, BattleSkill skill) => !skill.m_IsTavrenSkill || GetTeam(hero).EnergyBeans >= skill.m_TavrenCostEnergyBean;

    private void InitTavren()
    {
        var global = GlobalConfig;
        (m_MaxEnergyLine, m_MaxEnergyBean, m_NormalSkillId) = (global.tavrenEnergyLineMax, global.tavrenEnergyBeanMax, global.normalSkillIDs);
        m_NormalRate = new FFactor(global.normalRate, 1000);
        m_SkillRate = new FFactor(global.skillRate, 1000);
        m_HurtRate = new FFactor(global.hitRate, 1000);
    }

    private BattleHero? FindFightingHero(int entityId) => Find(m_ListSceneRed, entityId) ?? Find(m_ListSceneBlue, entityId);

    private static BattleHero? Find(List<BattleHero> heroes, int entityId) => heroes.Find(entityId, static (hero, id) => hero.EntityIndex == id);

    /// <summary>With all its beans a side gathers nothing. A loss takes no bean back.</summary>
    private void AddEnergy(int energy, ref int energyLine, ref int energyBean)
    {
        long line = (long)energyLine + energy;
        for (; line >= m_MaxEnergyLine && energyBean < m_MaxEnergyBean; line -= m_MaxEnergyLine)
            energyBean++;
        energyLine = energyBean >= m_MaxEnergyBean ? 0 : (int)line;
    }

    private void UpdateEnergyView(BattleHero hero, TavernTeam team) =>
        GameLuaBridge.UpdateTavrenEnergy(hero.GetRoleId(), team.EnergyLine, m_MaxEnergyLine, team.EnergyBeans);

    /// <summary>The follow-up of a special skill is paid for already.</summary>
    private bool IsSpecialSkillAvailable(BattleHero hero, JobConfig.TavrenSkills special) => GetTeam(hero).EnergyBeans >= special.beanCost
        || hero.GetSkillWithId(special.skill1, false, true) is { IsInQtePhase: true } skill && skill.IsQteSource();
}
