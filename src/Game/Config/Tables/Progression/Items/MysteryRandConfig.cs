using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Config.Tables.Progression.Items;

/// <summary>An affix that equipment can roll.</summary>
public sealed class MysteryRandConfig
{
    public int id;
    [RefersTo(typeof(MysteryRandType))] public int type;
    public int[]? effectives; // situations in which it works; empty = always
    [RefersTo(typeof(BattlePandoraConfig))] public int pandoraId; // battle scripts, see MysteryRandsConfig.GetPandoraId
    [RefersTo(typeof(BattlePandoraConfig))] public int pandoraId2;
    [RefersTo(typeof(BattlePandoraConfig))] public int pandoraIdPvp;
    public PandoraId3? pandoraId3;

    /// <summary>The battle script for one kind of unit.</summary>
    public sealed class PandoraId3
    {
        [RefersTo(typeof(ENTITY_TYPE))] public int type1;
        [RefersTo(typeof(MONSTER_TYPE))] public int type2;
        [RefersTo(typeof(BattlePandoraConfig))] public int pandora;
    }
}

/// <summary>The affixes, and the rules that pick a battle script of theirs.</summary>
public sealed class MysteryRandsConfig : KeyedTable<MysteryRandConfig>
{
    public MysteryRandConfig? GetConfig(int id) => GetData(id);

    /// <summary>The battle script of a row in levels of a type; 0 = none.</summary>
    public static int GetPandoraId(MysteryRandConfig? row, BATTLE_LEVEL_TYPE levelType)
    {
        if (row == null)
            return 0;
        return EquipRandsConfig.UsesSecondPandora(levelType) ? row.pandoraId2 : GetDefaultPandoraId(row);
    }

    /// <summary>The battle script of a row for a unit; 0 = none. Some levels have scripts of their own for one kind of unit.</summary>
    /// <param name="monster">Null for a unit that is no monster.</param>
    public static int GetPandoraId(MysteryRandConfig? row, BATTLE_LEVEL_TYPE levelType, ENTITY_TYPE unit, MONSTER_TYPE? monster)
    {
        if (row == null)
            return 0;
        bool isUnitLevel = levelType is BATTLE_LEVEL_TYPE.INSTANCE_88 or BATTLE_LEVEL_TYPE.INSTANCE_89;
        return isUnitLevel && row.pandoraId3 is { } unitPandora && AppliesToUnit(unitPandora, unit, monster) ? unitPandora.pandora : GetDefaultPandoraId(row);
    }

    private static int GetDefaultPandoraId(MysteryRandConfig row) => IsPvp ? row.pandoraIdPvp : row.pandoraId;

    private static bool AppliesToUnit(MysteryRandConfig.PandoraId3 unitPandora, ENTITY_TYPE unit, MONSTER_TYPE? monster) =>
        unitPandora.type1 == (int)unit && (unit == ENTITY_TYPE.Hero || unitPandora.type2 == (int?)monster);
}
