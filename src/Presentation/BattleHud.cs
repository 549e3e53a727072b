using System.Globalization;

namespace Frameward.Presentation;

/// <summary>Works the layout "BattleView": shows the own hero, and hands on where the player's stick and arrow keys point.</summary>
public sealed class BattleHud : Component
{
    private static readonly (Key Key, Vec2 Way)[] Arrows =
        [(Key.LeftArrow, new(-1, 0)), (Key.RightArrow, new(1, 0)), (Key.DownArrow, new(0, -1)), (Key.UpArrow, new(0, 1))];

    private Stick? m_Stick;
    private Label? m_Name, m_HpText, m_Time;
    private Picture? m_Hp;
    private (int Hp, int Max, int Level) m_Shown;
    private int m_ShownSecond = -1;

    protected override void BeforeFirstFrame()
    {
        m_Stick = Object.Find("Stick")?.Get<Stick>();
        m_Name = Object.Find("Hero/Name")?.Get<Label>();
        m_Hp = Object.Find("Hero/Hp/Fill")?.Get<Picture>();
        m_HpText = Object.Find("Hero/Hp/Txt")?.Get<Label>();
        m_Time = Object.Find("Way/Time")?.Get<Label>();
    }

    protected override void EachFrame()
    {
        if (BattleMain.Instance.BattleScene?.MainActor is not { } hero) return;
        BattleManager.Instance.ActorMove(Push());
        ShowHero(hero);
        ShowTime(BTimerManager.Instance.BTime / 1000);
    }

    private Vec2 Push()
    {
        var push = m_Stick?.Value ?? Vec2.Zero;
        foreach (var (key, way) in Arrows)
            if (Input.Held(key)) push += way;
        return push;
    }

    private void ShowHero(BattleHero hero)
    {
        var now = (hero.UnitData.Attr.HP, Max: hero.UnitData.Attr.GetMaxHp(), hero.GetLevel());
        if (now == m_Shown) return;
        m_Shown = now;
        if (m_Hp != null) m_Hp.Amount = now.Max < 1 ? 0 : (float)now.HP / now.Max;
        if (m_HpText != null) m_HpText.Text = string.Create(CultureInfo.InvariantCulture, $"{now.HP:N0} <size=13>/ {now.Max:N0}</size>");
        if (m_Name != null) m_Name.Text = $"{hero.PlayerData?.RoleName} <size=13><color=gold>LV {hero.GetLevel()}</color></size>";
    }

    private void ShowTime(int seconds)
    {
        if (seconds == m_ShownSecond || m_Time == null) return;
        m_ShownSecond = seconds;
        m_Time.Text = $"{seconds / 60:00}:{seconds % 60:00}";
    }
}
