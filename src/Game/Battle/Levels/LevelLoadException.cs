namespace Frameward.Game.Battle.Levels;

/// <summary>Ends the loading of a level for a reason that the log has told already.</summary>
public sealed class LevelLoadException : Exception;
