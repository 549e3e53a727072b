using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Skills;

/// <summary>A speech bubble above a unit.</summary>
public sealed class BattleBubbletConfig
{
    public int id;
    [RefersTo(typeof(LanguageConfig))] public string? desc;
    public int camp; // visible for 3 * camp ms; 0 = until replaced
    public Offset? offset;
    [RefersTo(typeof(Sprite), ResourceDefine.DYNAMIC_ATLAS + "/" + ResourceDefine.ATLAS_BUBBLET_ICON)] public string? icon;
    [RefersTo(typeof(AudioConfig))] public int sound;
    public int priority; // replaces bubbles with a lower priority

    public sealed class Offset
    {
        public int x;
        public int y;
    }
}

public sealed class BattleBubbletsConfig : KeyedTable<BattleBubbletConfig>;
