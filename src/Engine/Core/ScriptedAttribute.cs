namespace Frameward.Engine;

/// <summary>Marks what scripts may reach. On a type it stands for those of its public members that keep to the rule below.</summary>
/// <remarks>Marked members use only numbers, texts, enumerations, vectors, types of this layer, lists and delegates, so that a
/// binder can list them by reflection.</remarks>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct | AttributeTargets.Enum | AttributeTargets.Interface
    | AttributeTargets.Method | AttributeTargets.Property | AttributeTargets.Field | AttributeTargets.Event | AttributeTargets.Constructor, Inherited = false)]
public sealed class ScriptedAttribute : Attribute;
