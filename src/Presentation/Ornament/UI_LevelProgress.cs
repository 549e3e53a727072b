using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Config;

namespace Frameward.Presentation.Ornament;

/// <summary>Shows the rooms of a level as a row of lanterns.</summary>
internal sealed class UI_LevelProgress(SceneObject node)
{
    private const float TotalWidth = 132, BossMarkerScale = 1.35f;

    private readonly List<SceneObject> _roomMarkers = [];
    private List<LevelRoomData> _rooms = [];
    private int _current;

    /// <summary>Reloads the list of rooms on the main path. Returns the index of the given room, or -1 if it is a side room.</summary>
    public int ReloadRoomsAndFindIndex(int roomId)
    {
        _rooms = BattleMain.Instance.LevelData?.GetRoomsRightwardFromStart() ?? [];
        return _rooms.FindIndex(room => room.ID == roomId);
    }

    public void Refresh()
    {
        // In a side room, the last visited room on the main path stays highlighted.
        if (ReloadRoomsAndFindIndex(BattleUiHelper.Scene?.ID ?? 0) is >= 0 and var index)
            _current = index;
        node.Active = _rooms.Count > 1 && !ClientPlayer.IsPvp;
        if (!node.Active)
            return;
        string key = "Level_" + BattleMain.Instance.GetLevelConfig()?.id, name = LanguagesConfig.Localize(key);
        node.GetOrAddChild<Label>("Place").Text = name == key ? "" : name.ToUpperInvariant();
        node.GetOrAddChild<Image>("Done").SetFillImmediately(BattleUiHelper.GetFraction(_current, _rooms.Count - 1));
        int abyssRoom = BattleMain.Instance.LevelData?.GetShenYuanMonsterScene() ?? -1;
        while (_roomMarkers.Count < _rooms.Count)
            _roomMarkers.Add(node.GetOrAddChild("Room").Copy());
        for (int i = 0; i < _roomMarkers.Count; i++)
        {
            _roomMarkers[i].Active = i < _rooms.Count;
            if (i < _rooms.Count)
                UpdateRoomMarker(i, i == abyssRoom);
        }
    }

    private void UpdateRoomMarker(int index, bool isAbyss)
    {
        var marker = _roomMarkers[index];
        bool isBoss = _rooms[index].SceneData.sceneType == LevelSceneType.Boss;
        marker.Position = new Vec3(TotalWidth * index / (_rooms.Count - 1), 0, 0);
        marker.Scale = Vec3.One * (isBoss ? BossMarkerScale : 1);
        marker.GetOrAddChild("Heart").Active = isBoss;
        marker.GetOrAddChild("Abyss").Active = isAbyss;
        var lamp = marker.GetOrAddChild<Polygon>("Lamp");
        (lamp.Color, lamp.BottomColor) = index < _current ? (Palette.Gold, Palette.Ember)
            : index == _current ? (Palette.Cream, Palette.Peach) : (Palette.Plum, Palette.Night);
    }
}
