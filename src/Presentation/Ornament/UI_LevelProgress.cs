using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Config;

namespace Frameward.Presentation.Ornament;

/// <summary>The way through the level as a row of lanterns: gold behind the party, cream where it is, dark ahead.</summary>
internal sealed class UI_LevelProgress(SceneObject node)
{
    private const float Length = 132, BossSize = 1.35f;

    private readonly List<SceneObject> _lanterns = [];
    private List<LevelRoomData> _rooms = [];
    private int _current;

    /// <summary>The place of a room on the way; -1 for one beside it.</summary>
    public int IndexOf(int roomId)
    {
        _rooms = BattleMain.Instance.LevelData?.GetRoomChain() ?? [];
        return _rooms.FindIndex(room => room.ID == roomId);
    }

    public void Refresh()
    {
        // In a side room, the room that the party left for it stays the current one.
        if (IndexOf(Showing.Scene?.ID ?? 0) is >= 0 and var index)
            _current = index;
        node.Active = _rooms.Count > 1 && !ClientPlayer.IsPvp;
        if (!node.Active)
            return;
        string key = "Level_" + BattleMain.Instance.GetLevelConfig()?.id, name = LanguagesConfig.TextOf(key);
        node.Part<Label>("Place").Text = name == key ? "" : name.ToUpperInvariant();
        node.Part<Image>("Done").SetFillImmediately(Showing.Share(_current, _rooms.Count - 1));
        int abyss = BattleMain.Instance.LevelData?.GetShenYuanMonsterScene() ?? -1;
        while (_lanterns.Count < _rooms.Count)
            _lanterns.Add(node.Part("Room").Copy());
        for (int i = 0; i < _lanterns.Count; i++)
        {
            _lanterns[i].Active = i < _rooms.Count;
            if (i < _rooms.Count)
                Light(i, i == abyss);
        }
    }

    private void Light(int index, bool isAbyss)
    {
        var lantern = _lanterns[index];
        bool isBoss = _rooms[index].SceneData.sceneType == LevelSceneType.Boss;
        lantern.Position = new Vec3(Length * index / (_rooms.Count - 1), 0, 0);
        lantern.Scale = Vec3.One * (isBoss ? BossSize : 1);
        lantern.Part("Heart").Active = isBoss;
        lantern.Part("Abyss").Active = isAbyss;
        var lamp = lantern.Part<Polygon>("Lamp");
        (lamp.Color, lamp.BottomColor) = index < _current ? (Palette.Gold, Palette.Ember)
            : index == _current ? (Palette.Cream, Palette.Peach) : (Palette.Plum, Palette.Night);
    }
}
