namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>Makes the owner translucent. The effects are defined in the configuration of the buff.</summary>
public sealed class LucencyBuff : BaseBuff;
