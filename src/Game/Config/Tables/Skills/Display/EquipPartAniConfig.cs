namespace Frameward.Game.Config.Tables.Skills;

/// <summary>The effects and clips of a weapon model.</summary>
public sealed class EquipPartAniConfig
{
    public int id;
    [RefersTo(typeof(EffectConfig))] public int[]? baseEffects; // EffectConfig, as in the next two fields
    public CityAniShow? cityAniShow;
    public BattleAniShow? battleAniShow;
    public UiAniShow? uiAniShow;
    [RefersTo(typeof(EffectConfig))] public int[]? aniEffects;
    [RefersTo(typeof(EffectConfig))] public int[]? subAniEffects;

    /// <summary>A clip and the pause after it.</summary>
    public sealed class CityAniShow
    {
        public int time;
        public string? aniPath;
        public string? aniName;
    }

    /// <summary>A clip and the pause after it.</summary>
    public sealed class BattleAniShow
    {
        public int time; // in seconds; 0 = played once
        public string? aniPath;
        public string? aniName;
    }

    /// <summary>A clip and the pause after it.</summary>
    public sealed class UiAniShow
    {
        public int time;
        public string? aniPath;
        public string? aniName;
    }
}

public sealed class EquipPartAnisConfig : KeyedTable<EquipPartAniConfig>;
