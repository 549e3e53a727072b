using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>Poison that damages the affected unit at regular intervals. If the unit is a hero, also changes the colour of its HP bar.</summary>
public sealed class BaneBuff : BaseBuff
{
    /// <summary>Deals the poison damage. In a training battle, also adds it to the statistics of the poisoned monster.</summary>
    protected override void HeartbeatLogic(int delta)
    {
        if (!IsEnable)
            return;
        base.HeartbeatLogic(delta);
        long damage = GetDamage();
        if (damage <= 0)
            return;
        int bySkillId = skillId != 0 ? skillId : AddSkillInitId;
        if (DealDamageToOwner(damage, caster, bySkillId) is > 0 and var displayedDamage)
            BattleMain.Instance.Statistics?.AccTrainHeroSkillDamage(victim.EntityIndex, BattleHelper.GetBaseSkillId(bySkillId), displayedDamage);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        if (victim is BattleHero hero)
            GameLuaBridge.SendLuaLogicEvent(ViewEvents.HeroPoisoned, hero.GetRoleId());
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        if (victim is BattleHero hero && !control.HasBuff((int)BUFF_TYPE.Bane))
            GameLuaBridge.SendLuaLogicEvent(ViewEvents.HeroPoisonEnded, hero.GetRoleId());
    }
}
