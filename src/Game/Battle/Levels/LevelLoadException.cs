namespace Frameward.Game.Battle.Levels;

/// <summary>Thrown when a level cannot be loaded. The reason has already been logged.</summary>
public sealed class LevelLoadException : Exception;
