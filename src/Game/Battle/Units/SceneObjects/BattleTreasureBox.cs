/*
 * Runs a chest through closed, opening and opened, and blocks the navigation cells beneath it
 * until it is disposed. Opening starts a progress bar that Step advances; when it is full, the
 * finish handler gets the uid, and the caller must then call Opened to play the animation. A break
 * event returns an opening chest to closed. SetScene has to come before Create, because Create
 * blocks cells in CurScene and skips this silently if there is none.
 */
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.View;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Units.SceneObjects;

/// <summary>Unused. A chest that takes some time to open.</summary>
public sealed class BattleTreasureBox : BattleInteractable
{
    private enum Status { Closed, Opening, Opened }

    private Status m_OpenedStatus;
    private ModelBlockDataBase? blockData;
    private Action<ulong>? m_OpenFinishHandler;
    /// <summary>
    /// True only while the bar is filling. m_OpenedStatus stays at Opening after that, until Opened
    /// or BreakOpen changes it.
    /// </summary>
    private bool m_IsOpening;

    /// <summary>The time required to open the chest, in ms.</summary>
    private int collingTime;

    /// <summary>The time already spent opening the chest, in ms.</summary>
    private int currentProgress;

    /// <summary>Whether a player who was interrupted while opening the chest can continue instead of starting again.</summary>
    private bool isContuine;

    /// <summary>The duration of the opening animation, in seconds.</summary>
    private float m_OpeningDuration;

    /// <summary>The elapsed time of the opening animation, in seconds.</summary>
    private float m_CurOpeningTime;

    private bool m_IsOpeningAnim;

    public LevelTreasureBoxData TreasureBoxData { get; private set; } = null!;
    public BattleScene? CurScene { get; private set; }

    /// <summary>
    /// The bar belongs to the battle view, not to the chest, so a chest should touch it only while
    /// it is the one being opened.
    /// </summary>
    private static InteractionProgressBar ProgressBar => BattleView.Ornament.interactionInfo;

    public void SetScene(BattleScene scene) => CurScene = scene;

    public void Create(LevelTreasureBoxData data, SceneObject? parent)
    {
        TreasureBoxData = data;
        InitEntity(ENTITY_TYPE.TreasureBox, data.uid, data, data.triggerSize, parent);
        // Without a model the chest still has a trigger area, but it blocks no cells, does not
        // listen for the break event and keeps an opening time of 0, so its bar fills on the first
        // update.
        if (data.config is not { resId.Length: > 0 } config)
            return;

        LoadModel(config.resId);
        RefreshAnimator();
        (collingTime, isContuine) = (data.CD, data.IsContuine);
        blockData = ModelBlockDataBase.Load(config.ModelBlock);
        SetBlockData(true);
        LogicEventDispatcher.Instance.AddListener(LOGICEVENT_TYPE.OpenTreasureBoxBreak, BreakOpen);
    }

    /// <summary>
    /// Needs the animator from LoadModel. The interaction clip is loaded again just for its length,
    /// which tells UpdateOpeningAnim when to switch to the finished state; with no clip the length
    /// is 0.
    /// </summary>
    public void RefreshAnimator()
    {
        if (m_Animator == null || TreasureBoxData.config is not { } config)
            return;
        RefreshAnimator(config.aniRes, config.defaultAni, config.interAni, config.afterAni);
        m_OpeningDuration = LoadClip(config.aniRes, config.interAni)?.Length ?? 0;
    }

    /// <summary>
    /// Limits the trigger to closed chests, so a chest that is being opened or is already open does
    /// not react to heroes.
    /// </summary>
    public override bool OnTrigger(FVector3 pos) => m_OpenedStatus == Status.Closed && base.OnTrigger(pos);

    public void ShowTips()
    {
        IsTipping = true;
        GameLuaBridge.BattleViewShowInteractionKeyTip(Model ?? Root, InteractionPromptType);
    }

    public void CloseTips()
    {
        IsTipping = false;
        GameLuaBridge.BattleViewHideInteractionKeyTip();
    }

    /// <param name="finish">Called with the chest's uid when the progress bar is full. The chest only opens when <see cref="Opened"/> is called.</param>
    public void Opening(Action<ulong>? finish)
    {
        (m_OpenFinishHandler, m_IsOpening, m_OpenedStatus) = (finish, true, Status.Opening);
        // If a chest with a time of 3000 ms was interrupted at 1200, it resumes at 1200 when
        // isContuine is set and otherwise restarts at 0.
        if (!isContuine)
            currentProgress = 0;
        ProgressBar.Show(currentProgress, collingTime);
    }

    public void BreakOpen(int eventType, ReadOnlySpan<EventArg> eventObject)
    {
        // The event arguments are not read, so this check is what keeps a chest that is not being
        // opened from hiding the shared bar. currentProgress is left alone for a later resume.
        if (m_OpenedStatus != Status.Opening)
            return;
        (m_OpenFinishHandler, m_IsOpening, m_OpenedStatus) = (null, false, Status.Closed);
        ProgressBar.Hide();
    }

    public void Opened()
    {
        // Set before the animator check, so that a chest without a model also stops triggering.
        m_OpenedStatus = Status.Opened;
        if (m_Animator == null)
            return;
        m_Animator.CrossFade(InteractState, 0);
        (m_CurOpeningTime, m_IsOpeningAnim) = (0, true);
    }

    public override void Step(int delta) => UpdateLogic(delta);

    public void UpdateLogic(int delta)
    {
        if (m_IsOpening)
            UpdateOpeningProgress(delta);
        if (m_IsOpeningAnim)
            UpdateOpeningAnim(delta);
    }

    /// <summary>Blocks or unblocks the cells of the navigation grid under the chest.</summary>
    public void SetBlockData(bool isBlock)
    {
        // The cells are worked out anew from the level data on each call. Position, rotation and
        // scale in TreasureBoxData must therefore not change between blocking and unblocking, or
        // other cells would be freed than were blocked.
        if (blockData == null || CurScene == null)
            return;
        var positions = new List<FVector3>();
        blockData.CollectBlockedAreas(TreasureBoxData, CurScene.BlockData.GetBlockGridSize(), positions, includesPartialCells: true);
        foreach (var position in positions)
            CurScene.BlockData.SetBlock(position, 1, 1, isBlock);
    }

    public override void Dispose()
    {
        // Must run before CurScene and blockData are cleared, because SetBlockData returns early
        // without them and the cells would stay blocked.
        SetBlockData(false);
        LogicEventDispatcher.Instance.RemoveListenerByTarget(this);
        (m_OpenFinishHandler, CurScene, blockData) = (null, null, null);
        base.Dispose();
    }

    private void UpdateOpeningProgress(int delta)
    {
        currentProgress += delta;
        ProgressBar.RefreshProgress(currentProgress, collingTime);
        if (currentProgress < collingTime)
            return;
        (currentProgress, m_IsOpening) = (collingTime, false);
        // m_IsOpening is already false here, so the handler can call Opened directly and the bar
        // will not advance again.
        m_OpenFinishHandler?.Invoke(Uid);
        ProgressBar.Hide();
    }

    private void UpdateOpeningAnim(int delta)
    {
        // Compares before adding, so the finished state starts one update after the time is
        // reached. With a 1 s clip and steps of 500 ms, the first two updates add time and the
        // third switches.
        m_IsOpeningAnim = m_CurOpeningTime < m_OpeningDuration;
        if (m_IsOpeningAnim)
            m_CurOpeningTime += delta / 1000f;
        else
            m_Animator?.CrossFade(FinishedState, 0);
    }
}
