namespace Frameward.Game.Battle.Levels;

/// <summary>The running level of one battle: a chain of rooms, of which one is simulated.</summary>
public partial class BattleLevel
{
    private BattleScene? m_CurScene;

    public BattleScene? GetCurScene() => m_CurScene;
    public LevelData? GetLevelData() => null;

    /// <summary>Builds a room that the battle's description names, and enters it.</summary>
    public void SetCurScene(int roomId)
    {
        var info = ClientPlayer.BattleLevelInfo!.LevelInfo;
        var room = info.RoomInfos.First(room => room.RoomId == roomId);
        var layout = DataManager.GetContainer<RoomsConfig>().GetData(info.RoomConfig)?.Rooms.Find(place => place.GlobalId == roomId)
            ?? throw new FileNotFoundException($"There is no room {roomId} in {info.RoomConfig}");
        var scene = new BattleScene(new SceneEntity(new LevelRoomData(new LevelData(), layout, room)));
        scene.InitNode(new SceneObject("SceneRoot"));
        EnterRoom(scene);
    }

    /// <summary>Switches to a room without any transition.</summary>
    public void EnterRoom(BattleScene scene)
    {
        var last = m_CurScene;
        last?.OnExit();
        m_CurScene = scene;
        scene.OnEnter(last);
    }

    public void UpdateLogic(int delta) => m_CurScene?.UpdateLogic(delta);

    public virtual void UpdateGraphic(int delta, float lerpValue) => m_CurScene?.UpdateGraphic(delta, lerpValue);

    public void Dispose()
    {
        m_CurScene?.Dispose();
        m_CurScene = null;
    }
}

public enum ServerBuffAttachType
{
    None = 0,
    AllHero = 1,
    Boss = 2,
    EliteMonster = 3,
    AllMonster = 4,
}
