namespace Frameward.Game.Battle.Levels;

/// <summary>Thrown if a level cannot be loaded. The cause has already been logged.</summary>
public sealed class LevelLoadException : Exception;
