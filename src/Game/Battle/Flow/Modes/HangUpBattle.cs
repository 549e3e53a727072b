namespace Frameward.Game.Battle.Flow.Modes;

/// <summary>The battle class for the idle mode. This class is currently unused.</summary>
public class HangUpBattle : BaseBattle;

/// <summary>Unused. The battle class for elite fights in the idle mode.</summary>
public class HangUpEliteBattle : BaseBattle;
