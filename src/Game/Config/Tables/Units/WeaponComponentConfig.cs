namespace Frameward.Game.Config.Tables.Units;

public sealed class WeaponComponentConfig
{
    public int id;
    public Condition? condition;

    public sealed class Condition
    {
        public int unlock;
        public int val;
    }
}

public sealed class WeaponComponentsConfig : KeyedTable<WeaponComponentConfig>;
