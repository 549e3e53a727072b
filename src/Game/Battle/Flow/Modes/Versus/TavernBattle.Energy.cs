using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Flow.Modes;

// Manages team energy. Hits fill an energy bar, each full bar grants an energy charge, and special skills cost charges.
public sealed partial class TavernBattle
{
    private readonly List<int> _skillSlotBuffer = [];
    private readonly List<bool> _skillAvailabilityBuffer = [];

    private int m_MaxEnergyLine, m_MaxEnergyBean;
    private FFactor m_NormalRate = FFactor.zero, m_SkillRate = FFactor.zero, m_HurtRate = FFactor.zero;
    private int[]? m_NormalSkillId;

    /// <summary>Adds energy to both teams after a hit. Damage dealt by a summon is credited to its owner.</summary>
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
        if (energy == 0 || m_MaxEnergyLine <= 0 || FindActiveHero(entityId) is not { } hero)
            return;
        var team = GetTeam(hero);
        int previousCharges = team.EnergyCharges;
        AddEnergy(energy, ref team.EnergyLine, ref team.EnergyCharges);
        UpdateEnergyView(hero, team);
        if (team.EnergyCharges != previousCharges)
            ChangeTavrenSkillStatus(hero);
    }

    /// <summary>Deducts energy charges from the hero's team. Does nothing if the team does not have enough.</summary>
    public void CostEnergyBean(int entityId, int num)
    {
        if (FindActiveHero(entityId) is not { } hero || GetTeam(hero) is var team && team.EnergyCharges < num)
            return;
        team.EnergyCharges -= num;
        UpdateEnergyView(hero, team);
        ChangeTavrenSkillStatus(hero);
    }

    /// <summary>Enables or disables the buttons of the hero's special skills, depending on the energy of the team.</summary>
    public void ChangeTavrenSkillStatus(BattleHero? hero)
    {
        if (hero?.JobConfig?.tavrenSkillss is not { } specials)
            return;
        _skillSlotBuffer.Clear();
        _skillAvailabilityBuffer.Clear();
        var disabledSlots = hero.SkillController.m_SlotDisableIconList;
        foreach (var special in specials)
        {
            bool isAvailable = IsTavernSkillAvailable(hero, special);
            _skillSlotBuffer.Add(special.slotId);
            _skillAvailabilityBuffer.Add(isAvailable);
            if (isAvailable)
                disabledSlots.Remove(special.slotId);
            else if (!disabledSlots.Contains(special.slotId))
                disabledSlots.Add(special.slotId);
        }
        if (hero.IsMainActor())
            GameLuaBridge.UpdateTavrenSkillStatus(_skillSlotBuffer, _skillAvailabilityBuffer);
    }

    /// <summary>Returns whether the local player's team has enough energy for each special skill, keyed by skill slot.</summary>
    public Dictionary<int, bool> GetTavrenSkillStatus()
    {
        var status = new Dictionary<int, bool>();
        if (GetBattleScene()?.MainActor is { JobConfig.tavrenSkillss: { } specials } hero)
            foreach (var special in specials)
                status[special.slotId] = IsTavernSkillAvailable(hero, special);
        return status;
    }

    /// <summary>
    /// Returns whether the hero's team has enough energy charges for a skill. Only needed for heroes controlled by AI. For players, the skill buttons already
    /// check the cost.
    /// </summary>
    internal bool CanAffordSkill(BattleHero hero, BattleSkill skill) => !skill.m_IsTavrenSkill || GetTeam(hero).EnergyCharges >= skill.m_TavrenCostEnergyBean;

    private void InitTavren()
    {
        var global = GlobalConfig;
        (m_MaxEnergyLine, m_MaxEnergyBean, m_NormalSkillId) = (global.tavrenEnergyLineMax, global.tavrenEnergyBeanMax, global.normalSkillIDs);
        m_NormalRate = new FFactor(global.normalRate, 1000);
        m_SkillRate = new FFactor(global.skillRate, 1000);
        m_HurtRate = new FFactor(global.hitRate, 1000);
    }

    private BattleHero? FindActiveHero(int entityId) => Find(m_ListSceneRed, entityId) ?? Find(m_ListSceneBlue, entityId);

    private static BattleHero? Find(List<BattleHero> heroes, int entityId) => heroes.Find(entityId, static (hero, id) => hero.EntityIndex == id);

    /// <summary>
    /// Adds energy and converts each full energy bar into an energy charge. The bar stays empty while the team has the maximum number of charges.
    /// </summary>
    private void AddEnergy(int energy, ref int energyLine, ref int energyCharges)
    {
        long line = (long)energyLine + energy;
        for (; line >= m_MaxEnergyLine && energyCharges < m_MaxEnergyBean; line -= m_MaxEnergyLine)
            energyCharges++;
        energyLine = energyCharges >= m_MaxEnergyBean ? 0 : (int)line;
    }

    private void UpdateEnergyView(BattleHero hero, TavernTeam team) =>
        GameLuaBridge.UpdateTavrenEnergy(hero.GetRoleId(), team.EnergyLine, m_MaxEnergyLine, team.EnergyCharges);

    /// <summary>
    /// Returns whether the hero's team has enough energy charges for a special skill. Also returns true while the skill's button triggers a follow-up skill,
    /// because follow-up skills cost no energy charges.
    /// </summary>
    private bool IsTavernSkillAvailable(BattleHero hero, JobConfig.TavrenSkills special) => GetTeam(hero).EnergyCharges >= special.beanCost
        || hero.GetSkillWithId(special.skill1, false, true) is { IsInQtePhase: true } skill && skill.IsQteSource();
}
