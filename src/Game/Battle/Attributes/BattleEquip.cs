namespace Frameward.Game.Battle.Attributes;

/// <summary>A piece of equipment that an actor wears.</summary>
public partial class BattleEquip : IDispose
{
    /// <summary>What the piece looks like now: a hero can give its weapon another shape.</summary>
    public EquipConfig? DisplayEquipConfig { get; private set; }

    public void Dispose() => DisplayEquipConfig = null;
}
