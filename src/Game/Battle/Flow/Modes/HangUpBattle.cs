namespace Frameward.Game.Battle.Flow.Modes;

/// <summary>The name for an idle mode. It adds nothing, and no battle type creates it.</summary>
public class HangUpBattle : BaseBattle;

/// <summary>The same for the idle mode's elite fights.</summary>
public class HangUpEliteBattle : BaseBattle;
