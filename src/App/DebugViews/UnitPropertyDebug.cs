using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Shell.InputCommands;
using static System.FormattableString;

namespace Frameward.App.DebugViews;

/// <summary>Displays the attributes of the local hero. The 1 key toggles the display.</summary>
public sealed class UnitPropertyDebug : Component
{
    private const float Left = 10, Top = 300, Width = 150, Height = 46, Gap = 4;

    public bool isShow;

    public BattleHero? hero { get; set; }

    public void ResetData(BattleHero value) => hero = value;

    protected override void OnStart() => InputManager.Instance.AddOnKeyCode(Key.Alpha1, OnToggleKey);

    protected override void OnDestroy() => hero = null;

    protected override void OnDebugUi()
    {
        if (!isShow || hero?.IsExist() != true)
            return;
        var (attr, position) = (hero.Attr, hero.GetPosition().vector3);
        DebugUi.Box(GetCellRect(0), $"HP {attr.HP} / {attr.GetMaxHp()}\nShield {attr.Shield}");
        DebugUi.Box(GetCellRect(1), $"{hero.GetCurActionStateId()}\nSkill {hero.SkillController.m_CurFreeSkill?.RealSkillConfig?.id ?? 0}");
        DebugUi.Box(GetCellRect(2), Invariant($"x {position.X:f2}   z {position.Z:f2}\nHeight {position.Y:f2}"));
        DebugUi.Box(new Rect(Left + Width + Gap, Top, Width, 3 * Height + 2 * Gap), Invariant($"""
            Attack speed {attr.GetActualAttackSpeed().single:f2}
            Cast speed {attr.GetActualCastSpeed().single:f2}
            Move speed {attr.GetMoveSpeed().single:f2}
            Critical {attr.GetPhyCrit(attr).single:f2}
            Magic critical {attr.GetMagicCrit(attr).single:f2}
            """));
    }

    private static Rect GetCellRect(int row) => new(Left, Top + row * (Height + Gap), Width, Height);

    private void OnToggleKey(InputStatus status, int angle, params ReadOnlySpan<EventArg> args)
    {
        if (status != InputStatus.Down)
            isShow = !isShow;
    }
}
