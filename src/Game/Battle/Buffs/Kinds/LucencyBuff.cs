namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>Translucency. Its attributes and disabled abilities are fully defined by the configuration.</summary>
public sealed class LucencyBuff : BaseBuff;
