namespace Frameward.Game.Battle.Units;

/// <summary>Scene layer of a unit. In rooms with several layers, units of different layers do not interact.</summary>
public sealed class BattleUnitSceneTag(BattleUnit owner, LayerSceneTag tag)
{
    public readonly BattleUnit m_Owner = owner;
    public LayerSceneTag tag = tag;

    public LayerSceneTag Tag { get => tag; set => tag = value; }
}

public enum LayerSceneTag
{
    Layer0 = 0,
    Layer1 = 1,
    Layer2 = 2,
    Max = 3,
}
