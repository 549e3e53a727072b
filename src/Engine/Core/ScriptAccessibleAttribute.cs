namespace Frameward.Engine;

/// <summary>Makes a member available to scripts. On a type, it applies to all public members.</summary>
/// <remarks>Scripts cannot call generic methods.</remarks>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct | AttributeTargets.Enum | AttributeTargets.Interface
    | AttributeTargets.Method | AttributeTargets.Property | AttributeTargets.Field | AttributeTargets.Event | AttributeTargets.Constructor, Inherited = false)]
public sealed class ScriptAccessibleAttribute : Attribute;
