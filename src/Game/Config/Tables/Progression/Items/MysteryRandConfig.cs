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

public partial class MysteryRandsConfig : ConfigContainer
{
}
