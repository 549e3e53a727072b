namespace Frameward.Game.Config.Tables.Progression.Items;

/// <summary>An affix that equipment can roll.</summary>
public sealed class MysteryRandConfig
{
    public int id;
    [Names(typeof(MysteryRandType))] public int type;
    public int[]? effectives; // situations in which it works; empty = always
    public int pandoraId; // battle scripts, see MysteryRandsConfig.GetPandoraId
    public int pandoraId2;
    public int pandoraIdPvp;
    public PandoraId3? pandoraId3;

    /// <summary>The battle script for one kind of unit.</summary>
    public sealed class PandoraId3
    {
        [Names(typeof(ENTITY_TYPE))] public int type1;
        [Names(typeof(MONSTER_TYPE))] public int type2;
        public int pandora;
    }
}

/// <summary>The affixes, and the rules that pick a battle script of theirs.</summary>
public sealed class MysteryRandsConfig : KeyedTable<MysteryRandConfig>
{
    public MysteryRandConfig? GetConfig(int id) => GetData(id);

    /// <summary>The battle script of a row for the running battle; 0 = none.</summary>
    public static int GetPandoraId(MysteryRandConfig? row)
    {
        if (row == null)
            return 0;
        return EquipRandsConfig.TakesSecondPandora(BattleMain.Instance.GetLevelType()) ? row.pandoraId2 : ByBattleType(row);
    }

    /// <summary>The battle script of a row for a unit; 0 = none. Some levels have scripts of their own for one kind of unit.</summary>
    public static int GetPandoraId(MysteryRandConfig? row, BattleUnit unit)
    {
        if (row == null)
            return 0;
        bool isUnitLevel = BattleMain.Instance.GetLevelType() is BATTLE_LEVEL_TYPE.INSTANCE_88 or BATTLE_LEVEL_TYPE.INSTANCE_89;
        return isUnitLevel && row.pandoraId3 is { } own && IsFor(own, unit) ? own.pandora : ByBattleType(row);
    }

    private static int ByBattleType(MysteryRandConfig row) => ClientPlayer.IsPvp ? row.pandoraIdPvp : row.pandoraId;

    private static bool IsFor(MysteryRandConfig.PandoraId3 own, BattleUnit unit) =>
        own.type1 == (int)unit.Type && (unit.Type == ENTITY_TYPE.Hero || unit is BattleMonster monster && own.type2 == (int)monster.monsterType);
}
