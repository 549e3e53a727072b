namespace Frameward.Game.Battle.Scene;

/// <summary>A door between rooms. It adds nothing: a region's row says whether it is a portal.</summary>
public sealed class BattlePortal : BattleRegion;
