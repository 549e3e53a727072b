namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>Blindness, which is all in the attributes and abilities of its record.</summary>
public sealed class BlindBuff : BaseBuff;
