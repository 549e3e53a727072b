using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Shell.Resources;

namespace Frameward.Presentation.Ornament;

/// <summary>The root view of the battle UI. It is created for each battle and displayed behind the scripted views.</summary>
internal sealed class BattleUiRoot
{
    private const string Name = "BattleUIOrnament";

    private readonly Label _latencyLabel;
    private long _shownLatencyMs = -1;
    private SkillNameImage? _skillNameImage;

    public BattleUiRoot()
    {
        Node = ResourcesManager.Instance.LoadUI(Name)?.Instantiate() ?? new SceneObject(Name);
        Node.SetParent(UIRoot.Instance?.Trans, index: 0);
        LocalizeLabels();
        Nameplates = new UnitNameplates(Node.GetOrAddChild("Units"));
        Top = Node.GetOrAddChild("Top");
        Top.Active = false;
        BossBars = new BossBars(Top.GetOrAddChild("Bosses"));
        Hits = new CombatTextDisplay(Top.GetOrAddChild("Hits"), BossBars);
        Warning = new BossWarning(Top.GetOrAddChild("Warning"));
        Nameplates.Warning = Warning;
        Rooms = new UI_LevelProgress(Top.GetOrAddChild("Way"));
        Markers = new OffScreenEnemyMarkers(Top.GetOrAddChild("Markers"), Rooms);
        WaveCountdown = new WaveCountdown(Top.GetOrAddChild<Label>("Wave"));
        Buffs = new BuffPanel(Top.GetOrAddChild("Buffs"));
        ChestOpeningBar = new ChestOpeningBar(Top.GetOrAddChild("Interaction"));
        _latencyLabel = Top.GetOrAddChild<Label>("Delay");
    }

    public SceneObject Node { get; }

    /// <summary>Contains all widgets except nameplates. Nameplates stay visible when a level hides the UI, because they include speech bubbles.</summary>
    public SceneObject Top { get; }

    public UnitNameplates Nameplates { get; }
    public BossBars BossBars { get; }
    public CombatTextDisplay Hits { get; }
    public BossWarning Warning { get; }
    public UI_LevelProgress Rooms { get; }
    public OffScreenEnemyMarkers Markers { get; }
    public WaveCountdown WaveCountdown { get; }
    public BuffPanel Buffs { get; }
    public ChestOpeningBar ChestOpeningBar { get; }

    public OrnamentSkill? ShowSkillNameImage(string? clipName, string? imgName)
    {
        if (ResourcesManager.Instance.LoadSkillNameIcon(imgName ?? "") is not { } sprite)
            return null;
        _skillNameImage?.Relesase();
        return _skillNameImage = new SkillNameImage(Top.GetOrAddChild("SkillName")
            .Copy(), sprite, ResourcesManager.Instance.LoadSkillImgAnimation(clipName ?? ""));
    }

    public void Update(int delta)
    {
        BossBars.Update(delta);
        Hits.Update(delta);
        Markers.Update();
        Nameplates.StackDroppedItemLabels();
        WaveCountdown.Update(delta);
        Buffs.Update(delta);
        _skillNameImage?.Update(delta);
        UpdateLatencyLabel();
        Warning.Update(delta);
    }

    // Replaces the localization keys in the layout, which start with "@". For scripted views, Lua does this.
    private void LocalizeLabels()
    {
        var labels = new List<Label>();
        Node.GetAll(labels, includeChildren: true, includeInactive: true);
        foreach (var label in labels)
            if (label.Text.StartsWith('@'))
                label.Text = LanguagesConfig.Localize(label.Text[1..]);
    }

    private void UpdateLatencyLabel()
    {
        if (FrameSyncMgr.Instance is { SyncMode: FRAMESYNC_MODE.ServerFrameSync } frameSync && frameSync.GetNetDelay() is var delay && delay != _shownLatencyMs)
            _latencyLabel.Text = (_shownLatencyMs = delay) + " ms";
    }
}
