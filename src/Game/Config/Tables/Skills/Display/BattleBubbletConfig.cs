using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Skills;

/// <summary>A speech bubble over a unit.</summary>
public sealed class BattleBubbletConfig
{
    public int id;
    [RefersTo(typeof(LanguageConfig))] public string? desc;
    public int camp; // shown for 3 * camp ms; 0 = until another comes
    public Offset? offset;
    [RefersTo(typeof(Sprite), ResourceDefine.DYNAMIC_ATLAS + "/" + ResourceDefine.ATLAS_BUBBLET_ICON)] public string? icon;
    [RefersTo(typeof(AudioConfig))] public int sound;
    public int priority; // replaces bubbles of a lower one

    public sealed class Offset
    {
        public int x;
        public int y;
    }
}

public sealed class BattleBubbletsConfig : KeyedTable<BattleBubbletConfig>;
