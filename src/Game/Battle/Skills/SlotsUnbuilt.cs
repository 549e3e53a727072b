namespace Frameward.Game.Battle.Skills;

// UNBUILT: stand-ins for members that others are writing. A real member wins over its stand-in; this file then goes.
internal static class SlotsUnbuilt
{
    extension(BuffControl control)
    {
        public bool IsExitIdBuff(int id) => false;
        public BaseBuff? GetBuff(BUFF_TYPE type) => null;
    }

    extension(StoneBuff buff)
    {
        public void StoneClick(bool isFireRemove) { }
    }

    extension(BattleScene scene)
    {
        public void GetAttackTargets(BattleUnit unit, EFFECT_TARGET_TYPE type, List<BattleUnit> targets) { }
    }

    extension(BattleEquip equip)
    {
        public EquipConfig? Config => null;
    }

    extension(PandoraControl control)
    {
        public int OpenPandora(BattleUnit caster, int id, ReadOnlySpan<EventArg> args) => 0;
        public void ClosePandoraByUid(int uid) { }
    }

    extension(BattleManager manager)
    {
        public bool IsCindralLevel() => false;
        public FFactor GetRankWeekAttrDis(LeagueWeekAttrDisType type) => FFactor.one;
        public bool IsContainsAttributes(int mainType, int subType) => false;
    }

    extension(BattleAttribute attributes)
    {
        public void Overlay(ATTR_OVERLAY_TYPE kind, PropertyField field) { }
        public void Overlay(ATTR_OVERLAY_TYPE kind, int main, int sub, FFactor v) { }
        public void Discharge(ATTR_OVERLAY_TYPE kind, int main, int sub, FFactor v) { }
    }

    extension(BattleActor actor)
    {
        public bool m_IsAutoContinueFreeSkill => false;
        public Dictionary<int, int> m_AutoFreeDic => [];
    }

    extension(PlayerData data)
    {
        public OrderedMap<int, BattleSkillData>? SkillPageDic => null;
    }
}
