using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.View;
using Frameward.Game.Shell.Resources;

namespace Frameward.Presentation.Ornament;

/// <summary>The layout "BattleUIOrnament" with its widgets, for the time of one battle. It lies behind the views of the scripts.</summary>
internal sealed class OrnamentView
{
    private const string Name = "BattleUIOrnament";

    private readonly Label _delay;
    private long _shownDelay = -1;
    private SkillImage? _skillImage;

    public OrnamentView()
    {
        Node = ResourcesManager.Instance.LoadUI(Name)?.Instantiate() ?? new SceneObject(Name);
        Node.SetParent(UIRoot.Instance?.Trans, index: 0);
        Plates = new Plates(Node.Part("Units"));
        Top = Node.Part("Top");
        Top.Active = false;
        Bosses = new BossBars(Top.Part("Bosses"));
        Hits = new HitDisplay(Top.Part("Hits"), Bosses);
        Warning = new BossWarning(Top.Part("Warning"));
        Plates.Warning = Warning;
        Rooms = new UI_LevelProgress(Top.Part("Way"));
        Markers = new EnemyMarkers(Top.Part("Markers"), Rooms);
        Wave = new WaveCountdown(Top.Part<Label>("Wave"));
        Buffs = new BuffPanel(Top.Part("Buffs"));
        Interaction = new InteractionBar(Top.Part("Interaction"));
        _delay = Top.Part<Label>("Delay");
    }

    public SceneObject Node { get; }

    /// <summary>All but what floats over units, which stays when a level hides the view: they may be talking.</summary>
    public SceneObject Top { get; }

    public Plates Plates { get; }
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
        return _skillImage = new SkillImage(Top.Part("SkillName").Copy(), sprite, ResourcesManager.Instance.LoadSkillImgAnimation(clipName ?? ""));
    }

    public void Update(int delta)
    {
        Bosses.Update(delta);
        Hits.Update(delta);
        Markers.Update();
        Plates.PileNames();
        Wave.Update(delta);
        Buffs.Update(delta);
        _skillImage?.Update(delta);
        ShowDelay();
        Warning.Update(delta);
    }

    private void ShowDelay()
    {
        if (FrameSyncMgr.Instance is { SyncMode: FRAMESYNC_MODE.ServerFrameSync } link && link.GetNetDelay() is var delay && delay != _shownDelay)
            _delay.Text = (_shownDelay = delay) + " ms";
    }
}
