namespace Frameward.Game.Battle.Scene;

/// <summary>A portal between rooms. It has no code of its own, because the region config determines whether a region is a portal.</summary>
public sealed class BattlePortal : BattleRegion;
