/*
 * Controls the speed of the battle, records and replays editor battles, and toggles debug views by
 * key. BindToolbar connects the buttons and the slider; the slider, the pause button and the
 * shortcuts lead to SetTime, which stores the scale and pause state and passes them on to the
 * clock. A recording is remembered by file name together with its monsters, so that PlayRecording
 * can start it after the editor has been reopened. Playing a recording and returning to the login
 * both close the editor.
 */
using System.Globalization;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Flow.Modes;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.Records;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.App.Editor;

// The controls for time, recording and debug views, and for leaving the editor.
public partial class BattleEditorView
{
    /// <summary>
    /// If a file with this name exists in the record folder, PlayRecording prefers it to the last
    /// recording.
    /// </summary>
    private const string RecordingOverrideFile = "battleEditor.record.log";
    private const float TimeScaleStep = 0.1f;

    /// <summary>The file name of the last editor recording made since the program started, or null.</summary>
    private static string? _lastRecordingFile;

    private Slider _timeScaleSlider = null!;
    private Label _timeScaleLabel = null!, _playButtonLabel = null!;
    /// <summary>
    /// The chosen speed. It is kept during a pause, so that resuming returns to it instead of to 1.
    /// </summary>
    private float m_TimeScale = 1;
    private bool m_IsPause;
    /// <summary>
    /// Holders of debug tools. They are null until ToggleDebugComponent first creates them.
    /// </summary>
    private SceneObject? _hitBoxOverlay, _downloadButtons;

    /// <summary>Whether editor battles are recorded. Changes take effect in the next battle.</summary>
    public static bool IsRecord
    {
        get => EditorBattle.AlwaysRecord;
        set => EditorBattle.AlwaysRecord = value;
    }

    private void BindToolbar()
    {
        var toolBar = SceneObject.GetRequired("ToolBar");
        (_timeScaleSlider, _timeScaleLabel, _playButtonLabel) = (toolBar.GetRequired<Slider>("SliderTime"), toolBar.GetRequired<Label>("TextTime"),
            toolBar.GetRequired<Label>("Control/BtnPlay/Text"));
        // Passes on the current pause state, so moving the slider during a pause changes the
        // stored speed but does not resume the battle.
        _timeScaleSlider.Changed.Add(scale => SetTime(scale, m_IsPause));
        toolBar.AddClickHandler("BtnTimeReset", () => _timeScaleSlider.Value = 1);
        toolBar.AddClickHandler("Control/BtnPlay", TogglePause);
        toolBar.AddClickHandler("Control/BtnReload", Reload);
        toolBar.AddClickHandler("Control/BtnReplay", ExitToLogin);
        toolBar.BindToggle("ToggleRecord", IsRecord, SetRecordingEnabled);
        toolBar.AddClickHandler("BtnPlayRecord", PlayRecording);
    }

    private void ResetTime()
    {
        // Set without a signal, because the slider's handler would call SetTime with the old pause
        // state.
        _timeScaleSlider.SetWithoutSignal(1);
        SetTime(1, isPaused: false);
    }

    private void SetTime(float scale, bool isPaused)
    {
        (m_TimeScale, m_IsPause) = (scale, isPaused);
        // Reads the two fields, so they must be assigned first.
        ApplyTimeScale();
        _timeScaleLabel.Text = scale.ToString("f2", CultureInfo.InvariantCulture);
        _playButtonLabel.Text = isPaused ? "Play" : "Pause";
    }

    /// <summary>
    /// The clock stops if either the editor or the battle itself is paused. With a scale of 0.5,
    /// resuming the editor while the battle is still paused therefore keeps the clock at 0.
    /// </summary>
    private void ApplyTimeScale() => Clock.TimeScale = m_IsPause || _battle is { IsPause: true } ? 0 : m_TimeScale;

    private void TogglePause() => SetTime(m_TimeScale, !m_IsPause);

    private void HandleTimeControlShortcuts()
    {
        // Changes the slider rather than the clock, so that its handler updates the label and the
        // stored scale as well. Only the first matching key counts if several are pressed at once.
        if (Input.IsKeyPressed(Key.Equals))
            _timeScaleSlider.Value += TimeScaleStep;
        else if (Input.IsKeyPressed(Key.Minus))
            _timeScaleSlider.Value -= TimeScaleStep;
        else if (Input.IsKeyPressed(Key.F1))
            TogglePause();
    }

    private void SetRecordingEnabled(bool isOn)
    {
        // IsRecord forwards to EditorBattle.AlwaysRecord, so the battle setting and both write
        // flags get the same value.
        IsRecord = FrameSyncMgr.IsWriteLog = FrameSyncMgr.IsWriteRecord = isOn;
        if (isOn)
            ShowMessage("Recording starts when you leave and reopen the editor.");
    }

    private void RememberLastRecordingFile()
    {
        if (!RecordData.IsRecordEnable() || RecordData.m_RecordFileName is not { } path)
            return;
        // Keeps only the name, because PlayRecording adds the record folder. The monsters are
        // saved under the same name, and SpawnSavedMonsters must have run before, since it sets
        // the list to save.
        _lastRecordingFile = Path.GetFileName(path);
        SaveRecordedMonsters(path);
    }

    private void PlayRecording()
    {
        // Takes the first name that is set and exists in the record folder, so the override file
        // wins if both exist.
        if (Array.Find([RecordingOverrideFile, _lastRecordingFile], name => name != null
            && File.Exists($"{GameUtil.GetRecordPath()}/{name}")) is not { } record)
        {
            GameLog.Log("No Editor Log Record");
            ShowError("No Editor Log Record");
            return;
        }
        GameLuaBridge.EnterGameJump();
        FrameSyncMgr.RecordPlayType = RecordPlayType.ClientRecord;
        BattleManager.Instance.PlayBattleRecord(record);
        // Clears only the write flags. IsRecord keeps its value, so the user's choice still
        // applies to later editor battles.
        FrameSyncMgr.IsWriteLog = FrameSyncMgr.IsWriteRecord = false;
        Close();
    }

    private void ExitToLogin()
    {
        Close();
        GameLuaBridge.BackToLogin();
    }

    private void HandleDebugKeys()
    {
        // The keys are tested independently, so several views can be toggled in the same frame.
        if (Input.IsKeyPressed(Key.F3))
            ToggleDebugComponent<HitBoxOverlay>(ref _hitBoxOverlay);
        if (Input.IsKeyPressed(Key.F4))
            ToggleMovementTrail();
        if (Input.IsKeyPressed(Key.F5))
            ToggleCameraDebugView();
        if (Input.IsKeyPressed(Key.F6))
            ToggleDebugComponent<Test0>(ref _downloadButtons);
    }

    /// <summary>Shows or hides a debug tool. Creates it if it does not exist.</summary>
    private void ToggleDebugComponent<T>(ref SceneObject? holder) where T : Component
    {
        if (holder == null)
            (holder = new SceneObject(typeof(T).Name, SceneObject)).Add<T>();
        else
            holder.ToggleActive();
    }

    private static void ToggleMovementTrail()
    {
        if (Hero?.Avatar.m_RootTransform is not { } model)
            return;
        // The component on the model is itself the on/off state, so no field has to be reset when
        // the hero is recreated.
        if (model.Get<TrackMovePoint>() is { } shown)
        {
            shown.Destroy();
            return;
        }
        var track = model.Add<TrackMovePoint>();
        (track.pointCount, track.offset, track.radius) = (90, new Vec3(0, 0.05f, 0), 0.02f);
    }

    private static void ToggleCameraDebugView()
    {
        // A view that exists but is inactive does not match and is shown again.
        if (BattleUIManager.Instance.Find<CameraDebugView>() is { Trans.Active: true } view)
            view.Hide();
        else
            BattleUIManager.Instance.Show<CameraDebugView>();
    }
}
