namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>Makes the owner translucent. This class needs no code, because the buff's configuration defines the visual effect.</summary>
public sealed class LucencyBuff : BaseBuff;
