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
    private readonly List<int> _specialSlots = [];
    private readonly List<bool> _specialStates = [];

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
}
