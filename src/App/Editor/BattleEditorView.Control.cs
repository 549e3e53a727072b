using System.Globalization;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Flow.Modes;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.Records;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.App.Editor;

// Time, records, the way out, and the keys of the debug views.
public partial class BattleEditorView
{
    private const string EditorRecord = "battleEditor.record.log";
    private const float TimeStep = 0.1f;

    /// <summary>The file that the last recorded editor battle of this run has written.</summary>
    private static string? _lastRecord;

    private Slider _time = null!;
    private Label _timeText = null!, _playText = null!;
    private float m_TimeScale = 1;
    private bool m_IsPause;
    private SceneObject? _boxes, _downloads;

    /// <summary>Editor battles are recorded, from the next one on.</summary>
    public static bool IsRecord
    {
        get => EditorBattle.IsRecorded;
        set => EditorBattle.IsRecorded = value;
    }

    private void WireControl()
    {
        var toolBar = Object.Need("ToolBar");
        (_time, _timeText, _playText) = (toolBar.Need<Slider>("SliderTime"), toolBar.Need<Label>("TextTime"), toolBar.Need<Label>("Control/BtnPlay/Text"));
        _time.Changed.Add(scale => SetTime(scale, m_IsPause));
        toolBar.OnClick("BtnTimeReset", () => _time.Value = 1);
        toolBar.OnClick("Control/BtnPlay", PauseOrResume);
        toolBar.OnClick("Control/BtnReload", Reload);
        toolBar.OnClick("Control/BtnReplay", Leave);
        toolBar.OnSwitch("ToggleRecord", IsRecord, SwitchRecord);
        toolBar.OnClick("BtnPlayRecord", PlayRecord);
    }

    private void InitTime()
    {
        _time.SetWithoutSignal(1);
        SetTime(1, isPaused: false);
    }

    private void SetTime(float scale, bool isPaused)
    {
        (m_TimeScale, m_IsPause) = (scale, isPaused);
        ApplyTime();
        _timeText.Text = scale.ToString("f2", CultureInfo.InvariantCulture);
        _playText.Text = isPaused ? "Play" : "Pause";
    }

    private void ApplyTime() => Clock.TimeScale = m_IsPause || _battle is { IsPause: true } ? 0 : m_TimeScale;

    private void PauseOrResume() => SetTime(m_TimeScale, !m_IsPause);

    private void ReadTimeKeys()
    {
        bool isTyping = Ui.FocusedControl is TextField;
        if (Input.IsKeyPressed(Key.Equals) && !isTyping)
            _time.Value += TimeStep;
        else if (Input.IsKeyPressed(Key.Minus) && !isTyping)
            _time.Value -= TimeStep;
        else if (Input.IsKeyPressed(Key.F1))
            PauseOrResume();
    }

    private void SwitchRecord(bool isOn)
    {
        IsRecord = FrameSyncMgr.IsWriteLog = FrameSyncMgr.IsWriteRecord = isOn;
        if (isOn)
            Say("Recording begins when you exit and enter the editor again.");
    }

    private static void NoteRecord()
    {
        if (RecordData.IsRecordEnable())
            _lastRecord = Path.GetFileName(RecordData.m_RecordFileName);
    }

    private void PlayRecord()
    {
        if (Array.Find([EditorRecord, _lastRecord], name => name != null && File.Exists($"{GameUtil.GetRecordPath()}/{name}")) is not { } record)
        {
            GameLog.Log("No Editor Log Record");
            Refuse("No Editor Log Record");
            return;
        }
        GameLuaBridge.EnterGameJump();
        FrameSyncMgr.RecordPlayType = RecordPlayType.ClientRecord;
        BattleManager.Instance.PlayBattleRecord(record);
        FrameSyncMgr.IsWriteLog = FrameSyncMgr.IsWriteRecord = false;
        Close();
    }

    private void Leave()
    {
        Close();
        GameLuaBridge.BackToLogin();
    }

    private void ReadDebugKeys()
    {
        if (Input.IsKeyPressed(Key.F3))
            Switch<BattleBoxes>(ref _boxes);
        if (Input.IsKeyPressed(Key.F4))
            SwitchTrack();
        if (Input.IsKeyPressed(Key.F5))
            SwitchCameraView();
        if (Input.IsKeyPressed(Key.F6))
            Switch<Test0>(ref _downloads);
    }

    /// <summary>Makes a tool at its first use; it goes with the view.</summary>
    private void Switch<T>(ref SceneObject? holder) where T : Component
    {
        if (holder == null)
            (holder = new SceneObject(typeof(T).Name, Object)).Add<T>();
        else
            holder.Flip();
    }

    private static void SwitchTrack()
    {
        if (Hero?.Avatar.m_RootTransform is not { } model)
            return;
        if (model.Get<TrackMovePoint>() is { } shown)
        {
            shown.Destroy();
            return;
        }
        var track = model.Add<TrackMovePoint>();
        (track.pointCount, track.offset, track.radius) = (90, new Vec3(0, 0.05f, 0), 0.02f);
    }

    private static void SwitchCameraView()
    {
        if (BattleUIManager.Instance.Find<CameraDebugView>() is { Trans.Active: true } view)
            view.Hide();
        else
            BattleUIManager.Instance.Show<CameraDebugView>();
    }
}
