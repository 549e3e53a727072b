using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Skills;

/// <summary>A visual effect and its attachment point on a model.</summary>
public sealed class EffectConfig
{
    public int id;
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? resId;
    public string? bind;
    public Offset? offset;
    public Rot? rot;
    public Scale? scale;
    public bool isBattleLowShow; // also shown with low quality settings

    public sealed class Offset
    {
        public float x, y, z;
    }

    public sealed class Rot
    {
        public float x, y, z;
    }

    public sealed class Scale
    {
        public float x, y, z;
    }
}

public sealed class EffectsConfig : KeyedTable<EffectConfig>;
