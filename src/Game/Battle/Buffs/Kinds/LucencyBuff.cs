namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>Lucency, which is all in the attributes and abilities of its record.</summary>
public sealed class LucencyBuff : BaseBuff;
