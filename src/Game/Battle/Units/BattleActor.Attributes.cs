namespace Frameward.Game.Battle.Units;

// What the actor wears and what its player adds to its attributes.
partial class BattleActor
{
    public List<BattleEquip> Equips { get; } = [];

    /// <summary>One of <see cref="Equips"/>, or null.</summary>
    public BattleEquip? Weapon { get; protected set; }

    public BattleTitle? Title { get; protected set; }

    /// <summary>Rebuilds the actor's attributes from its player's data.</summary>
    public virtual void ResetData(PlayerData data, bool init, bool isRebirth) => UnitData.Attr.ResetLevel(data.RoleLevel);

    public virtual void ApplyLevelBuffs()
    {
    }

    private void DisposeAttributeSources()
    {
        Equips.Clear();
        Weapon = null;
        Title = null;
    }
}
