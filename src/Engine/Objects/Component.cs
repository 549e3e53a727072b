namespace Frameward.Engine;

/// <summary>A piece of behaviour on a scene object.</summary>
public abstract class Component;
