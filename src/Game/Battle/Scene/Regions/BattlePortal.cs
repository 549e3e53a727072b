namespace Frameward.Game.Battle.Scene;

/// <summary>Unused. Portals are created as <see cref="BattleRegion"/> objects, and the region config determines whether a region is a portal.</summary>
public sealed class BattlePortal : BattleRegion;
