namespace Frameward.Game.Config.Tables.Progression.Items;

/// <summary>An affix that equipment can roll.</summary>
public sealed class MysteryRandConfig
{
    public int id;
    public int type; // MysteryRandType
    public int[]? effectives; // situations in which it works; empty = always
    public int pandoraId; // battle scripts, see MysteryRandsConfig.GetPandoraId
    public int pandoraId2;
    public int pandoraIdPvp;
    public PandoraId3? pandoraId3;

    /// <summary>The battle script for one kind of unit.</summary>
    public sealed class PandoraId3
    {
        public int type1; // ENTITY_TYPE
        public int type2; // MONSTER_TYPE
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
        if (row == null) return 0;
        return EquipRandsConfig.TakesSecondPandora(BattleMain.Instance.GetLevelType()) ? row.pandoraId2 : ByBattleType(row);
    }

    private static int ByBattleType(MysteryRandConfig row) => ClientPlayer.BattleType == BATTLE_TYPE.PVP ? row.pandoraIdPvp : row.pandoraId;
}
