using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Config.Tables.Progression.Items;

/// <summary>A random affix of equipment.</summary>
public sealed class MysteryRandConfig
{
    public int id;
    [RefersTo(typeof(MysteryRandType))] public int type;
    public int[]? effectives; // game modes in which the affix has an effect; empty = all
    [RefersTo(typeof(BattlePandoraConfig))] public int pandoraId; // battle script, selected by MysteryRandsConfig.GetPandoraId
    [RefersTo(typeof(BattlePandoraConfig))] public int pandoraId2;
    [RefersTo(typeof(BattlePandoraConfig))] public int pandoraIdPvp;
    public PandoraId3? pandoraId3;

    /// <summary>A battle script for one type of unit.</summary>
    public sealed class PandoraId3
    {
        [RefersTo(typeof(ENTITY_TYPE))] public int type1;
        [RefersTo(typeof(MONSTER_TYPE))] public int type2;
        [RefersTo(typeof(BattlePandoraConfig))] public int pandora;
    }
}

/// <summary>The table of affixes.</summary>
public sealed class MysteryRandsConfig : KeyedTable<MysteryRandConfig>
{
    public MysteryRandConfig? GetConfig(int id) => GetData(id);

    /// <summary>Returns the id of the battle script that a row uses in levels of the given type, or 0.</summary>
    public static int GetPandoraId(MysteryRandConfig? row, BATTLE_LEVEL_TYPE levelType)
    {
        if (row == null)
            return 0;
        return EquipRandsConfig.UsesAlternateBattleScript(levelType) ? row.pandoraId2 : GetDefaultBattleScriptId(row);
    }

    /// <summary>
    /// Returns the id of the battle script that an affix runs for the given unit, or 0 if there is none. <c>pandoraId3</c> only applies in INSTANCE_88 and
    /// INSTANCE_89 levels.
    /// </summary>
    /// <param name="monster">The monster type, or null if the unit is not a monster.</param>
    public static int GetPandoraId(MysteryRandConfig? row, BATTLE_LEVEL_TYPE levelType, ENTITY_TYPE unit, MONSTER_TYPE? monster)
    {
        if (row == null)
            return 0;
        bool isUnitLevel = levelType is BATTLE_LEVEL_TYPE.INSTANCE_88 or BATTLE_LEVEL_TYPE.INSTANCE_89;
        return isUnitLevel && row.pandoraId3 is { } unitPandora && AppliesToUnit(unitPandora, unit, monster) ? unitPandora.pandora
            : GetDefaultBattleScriptId(row);
    }

    private static int GetDefaultBattleScriptId(MysteryRandConfig row) => IsPvp ? row.pandoraIdPvp : row.pandoraId;

    private static bool AppliesToUnit(MysteryRandConfig.PandoraId3 unitPandora, ENTITY_TYPE unit, MONSTER_TYPE? monster) =>
        unitPandora.type1 == (int)unit && (unit == ENTITY_TYPE.Hero || unitPandora.type2 == (int?)monster);
}
