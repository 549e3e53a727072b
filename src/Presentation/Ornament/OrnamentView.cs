using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.View;
using Frameward.Game.Shell.Resources;

namespace Frameward.Presentation.Ornament;

/// <summary>The root view of the battle UI. It is created for each battle and displayed behind the scripted views.</summary>
internal sealed class OrnamentView
{
    private const string Name = "BattleUIOrnament";

    private readonly Label _delayLabel;
    private long _shownDelay = -1;
    private SkillImage? _skillImage;

    public OrnamentView()
    {
        Node = ResourcesManager.Instance.LoadUI(Name)?.Instantiate() ?? new SceneObject(Name);
        Node.SetParent(UIRoot.Instance?.Trans, index: 0);
        Plates = new UnitNameplates(Node.GetPart("Units"));
        Top = Node.GetPart("Top");
        Top.Active = false;
        Bosses = new BossBars(Top.GetPart("Bosses"));
        Hits = new HitDisplay(Top.GetPart("Hits"), Bosses);
        Warning = new BossWarning(Top.GetPart("Warning"));
        Plates.Warning = Warning;
        Rooms = new UI_LevelProgress(Top.GetPart("Way"));
        Markers = new EnemyMarkers(Top.GetPart("Markers"), Rooms);
        Wave = new WaveCountdown(Top.GetPart<Label>("Wave"));
        Buffs = new BuffPanel(Top.GetPart("Buffs"));
        Interaction = new InteractionBar(Top.GetPart("Interaction"));
        _delayLabel = Top.GetPart<Label>("Delay");
    }

    public SceneObject Node { get; }

    /// <summary>Contains all widgets except nameplates. Nameplates stay visible when a level hides the UI, because they include speech bubbles.</summary>
    public SceneObject Top { get; }

    public UnitNameplates Plates { get; }
    public BossBars Bosses { get; }
    public HitDisplay Hits { get; }
    public BossWarning Warning { get; }
    public UI_LevelProgress Rooms { get; }
    public EnemyMarkers Markers { get; }
    public WaveCountdown Wave { get; }
    public BuffPanel Buffs { get; }
    public InteractionBar Interaction { get; }

    public OrnamentSkill? PlaySkillImage(string? clipName, string? imgName)
    {
        if (ResourcesManager.Instance.LoadSkillNameIcon(imgName ?? "") is not { } sprite)
            return null;
        _skillImage?.Relesase();
        return _skillImage = new SkillImage(Top.GetPart("SkillName").Copy(), sprite, ResourcesManager.Instance.LoadSkillImgAnimation(clipName ?? ""));
    }

    public void Update(int delta)
    {
        Bosses.Update(delta);
        Hits.Update(delta);
        Markers.Update();
        Plates.StackDropLabels();
        Wave.Update(delta);
        Buffs.Update(delta);
        _skillImage?.Update(delta);
        UpdateNetworkDelay();
        Warning.Update(delta);
    }

    private void UpdateNetworkDelay()
    {
        if (FrameSyncMgr.Instance is { SyncMode: FRAMESYNC_MODE.ServerFrameSync } frameSync && frameSync.GetNetDelay() is var delay && delay != _shownDelay)
            _delayLabel.Text = (_shownDelay = delay) + " ms";
    }
}
