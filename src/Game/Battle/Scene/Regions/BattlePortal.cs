namespace Frameward.Game.Battle.Scene;

/// <summary>Unused. Portals are created as <see cref="BattleRegion"/> objects.</summary>
public sealed class BattlePortal : BattleRegion;
