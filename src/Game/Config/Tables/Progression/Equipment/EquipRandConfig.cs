using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>A random effect that equipment and much else can bring. Each type reads its own fields.</summary>
public sealed class EquipRandConfig
{
    public int id;
    [RefersTo(typeof(EquipRandType))] public int type;
    [RefersTo(typeof(BattlePandoraConfig))] public int pandoraId; // battle scripts, see EquipRandsConfig.GetPandoraId
    [RefersTo(typeof(BattlePandoraConfig))] public int pandoraId2;
    [RefersTo(typeof(BattlePandoraConfig))] public int pandoraIdPvp;
    public AddLevel[]? addLevels;
    public ChangeSkill[]? changeSkills;
    [RefersTo(typeof(EquipAttrConfig))] public int[]? attrIds;
    public HolyAttr[]? holyAttrs;
    public int mainPetSkillAdd; // negative = none
    public EquipGrowthAdd[]? equipGrowthAdds;
    public int[]? weaponTypes; // only with these weapons; empty = all
    public int[]? professionIds; // only for these jobs; empty = all

    /// <summary>Levels added to a skill.</summary>
    public sealed class AddLevel
    {
        [RefersTo(typeof(SkillConfig))] public int baseSkillId;
        public int addLevel;
    }

    /// <summary>One skill in place of another.</summary>
    public sealed class ChangeSkill
    {
        [RefersTo(typeof(SkillConfig))] public int skill1;
        [RefersTo(typeof(SkillConfig))] public int skill2;
    }

    /// <summary>The EquipAttrConfig from a number of holy pieces on.</summary>
    public sealed class HolyAttr
    {
        public int num;
        [RefersTo(typeof(EquipAttrConfig))] public int attr;
    }

    /// <summary>Per cent added to growth attributes from a growth level on.</summary>
    public sealed class EquipGrowthAdd
    {
        public int lv;
        public int add;
    }
}

/// <summary>The random effects, and the rule that picks a battle script of theirs.</summary>
public sealed class EquipRandsConfig : KeyedTable<EquipRandConfig>
{
    /// <summary>The battle script of a row in levels of a type; 0 = none.</summary>
    public static int GetPandoraId(EquipRandConfig? row, BATTLE_LEVEL_TYPE levelType)
    {
        if (row == null)
            return 0;
        if (UsesSecondPandora(levelType))
            return row.pandoraId2;
        return IsPvp || levelType == BATTLE_LEVEL_TYPE.KingTowerClimbing ? row.pandoraIdPvp : row.pandoraId;
    }

    /// <summary>Whether random effects and affixes take their second battle script in levels of a type.</summary>
    internal static bool UsesSecondPandora(BATTLE_LEVEL_TYPE levelType) =>
        DataManager.GetContainer<BattleGlobalsConfig>().Global.commDiscount3s.AsSpan().Contains((int)levelType);
}
