namespace Frameward.Game.Battle.Flow.Modes;

/// <summary>The class of the idle mode. It adds nothing, and no battle type creates it.</summary>
public class HangUpBattle : BaseBattle;

/// <summary>The class for elite fights of the idle mode. It adds nothing, and no battle type creates it.</summary>
public class HangUpEliteBattle : BaseBattle;
