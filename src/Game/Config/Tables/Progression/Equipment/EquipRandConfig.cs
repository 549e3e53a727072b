using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>A bonus effect from equipment, pets or other sources. The type determines which fields are used.</summary>
public sealed class EquipRandConfig
{
    public int id;
    [RefersTo(typeof(EquipRandType))] public int type;
    [RefersTo(typeof(BattlePandoraConfig))] public int pandoraId; // battle script, selected by EquipRandsConfig.GetPandoraId
    [RefersTo(typeof(BattlePandoraConfig))] public int pandoraId2;
    [RefersTo(typeof(BattlePandoraConfig))] public int pandoraIdPvp;
    public AddLevel[]? addLevels;
    public ChangeSkill[]? changeSkills;
    [RefersTo(typeof(EquipAttrConfig))] public int[]? attrIds;
    public HolyAttr[]? holyAttrs;
    public int mainPetSkillAdd; // negative = none
    public EquipGrowthAdd[]? equipGrowthAdds;
    public int[]? weaponTypes; // required weapon types; empty = all
    public int[]? professionIds; // required jobs; empty = all

    /// <summary>A skill and the number of levels that are added to it.</summary>
    public sealed class AddLevel
    {
        [RefersTo(typeof(SkillConfig), IsBaseSkillId = true)] public int baseSkillId;
        public int addLevel;
    }

    /// <summary>Replaces one skill with another.</summary>
    public sealed class ChangeSkill
    {
        [RefersTo(typeof(SkillConfig), IsBaseSkillId = true)] public int skill1;
        [RefersTo(typeof(SkillConfig), IsBaseSkillId = true)] public int skill2;
    }

    /// <summary>The attribute bonuses granted for wearing at least <c>num</c> pieces of holy equipment. Only the last matching entry applies.</summary>
    public sealed class HolyAttr
    {
        public int num;
        [RefersTo(typeof(EquipAttrConfig))] public int attr;
    }

    /// <summary>
    /// Increases the item's growth attributes by <c>add</c> percent if the item's growth level is at least <c>lv</c>. If several entries apply, their
    /// percentages are added together.
    /// </summary>
    public sealed class EquipGrowthAdd
    {
        public int lv;
        public int add;
    }
}

/// <summary>The table of bonus effects.</summary>
public sealed class EquipRandsConfig : KeyedTable<EquipRandConfig>
{
    /// <summary>Returns the id of the battle script that a row uses in levels of the given type, or 0.</summary>
    public static int GetPandoraId(EquipRandConfig? row, BATTLE_LEVEL_TYPE levelType)
    {
        if (row == null)
            return 0;
        if (UsesAlternateBattleScript(levelType))
            return row.pandoraId2;
        return IsPvp || levelType == BATTLE_LEVEL_TYPE.KingTowerClimbing ? row.pandoraIdPvp : row.pandoraId;
    }

    /// <summary>
    /// Returns whether bonus effects and affixes use the battle script <c>pandoraId2</c> instead of their default script in levels of the given type.
    /// </summary>
    internal static bool UsesAlternateBattleScript(BATTLE_LEVEL_TYPE levelType) =>
        DataManager.GetContainer<BattleGlobalsConfig>().Global.commDiscount3s.AsSpan().Contains((int)levelType);
}
