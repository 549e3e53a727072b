using System.Globalization;

namespace Frameward.Presentation;

/// <summary>Works the layout "BattleView": shows the own hero, and hands on where the player's stick and arrow keys point.</summary>
public sealed class BattleHud : Component
{
    private static readonly (Key Key, Vec2 Way)[] Arrows =
        [(Key.LeftArrow, new(-1, 0)), (Key.RightArrow, new(1, 0)), (Key.DownArrow, new(0, -1)), (Key.UpArrow, new(0, 1))];

    private Stick? _stick;
    private Label? m_Name, _hpText, _time;
    private Picture? _hp;
    private (int Hp, int Max, int Level) _shown;
    private int _shownSecond = -1;

    protected override void BeforeFirstFrame()
    {
        _stick = Object.Find("Stick")?.Get<Stick>();
        m_Name = Object.Find("Hero/Name")?.Get<Label>();
        _hp = Object.Find("Hero/Hp/Fill")?.Get<Picture>();
        _hpText = Object.Find("Hero/Hp/Txt")?.Get<Label>();
        _time = Object.Find("Way/Time")?.Get<Label>();
    }

    protected override void EachFrame()
    {
        if (BattleMain.Instance.BattleScene?.MainActor is not { } hero)
            return;
        BattleManager.Instance.ActorMove(Push());
        ShowHero(hero);
        ShowTime(BTimerManager.Instance.BTime / 1000);
    }

    private Vec2 Push()
    {
        var push = _stick?.Value ?? Vec2.Zero;
        foreach (var (key, way) in Arrows)
            if (Input.Held(key))
                push += way;
        return push;
    }

    private void ShowHero(BattleHero hero)
    {
        var now = (hero.Attr.HP, Max: hero.Attr.GetMaxHp(), hero.GetLevel());
        if (now == _shown)
            return;
        _shown = now;
        if (_hp != null)
            _hp.Amount = now.Max < 1 ? 0 : (float)now.HP / now.Max;
        if (_hpText != null)
            _hpText.Text = string.Create(CultureInfo.InvariantCulture, $"{now.HP:N0} <size=13>/ {now.Max:N0}</size>");
        if (m_Name != null)
            m_Name.Text = $"{hero.PlayerData?.RoleName} <size=13><color=gold>LV {hero.GetLevel()}</color></size>";
    }

    private void ShowTime(int seconds)
    {
        if (seconds == _shownSecond || _time == null)
            return;
        _shownSecond = seconds;
        _time.Text = $"{seconds / 60:00}:{seconds % 60:00}";
    }
}
