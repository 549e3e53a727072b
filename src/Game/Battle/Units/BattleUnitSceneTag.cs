namespace Frameward.Game.Battle.Units;

/// <summary>The scene layer that a unit is on. In rooms with several layers, units on Layer1 and Layer2 do not interact with each other.</summary>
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
