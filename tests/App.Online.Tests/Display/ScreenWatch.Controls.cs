namespace Frameward.App.Tests.Display;

// The player's side of the screen: health, icons and buttons, and the way back into the fight.
internal sealed partial class ScreenWatch
{
    private static readonly (int Slot, string Name)[] Buttons =
        [(0, "BtnAttack"), (1, "BtnSkill1"), (2, "BtnSkill2"), (3, "BtnSkill3"), (4, "BtnSkill4"), (8, "BtnDodge")];

    /// <summary>What may be gone with the next frame: a blow ends a protection, a press what the button offers, and a halo what it has just given.</summary>
    private static readonly string[] Brief = ["Guard", "Glow", "Break", "Buff"];

    /// <summary>What is shown of the controls, and since which frame.</summary>
    private readonly Dictionary<SceneObject, int> _since = [];

    private readonly HashSet<SceneObject> _shown = [];
    private int _frame;

    /// <summary>Nothing else at the controls comes and is gone with the next frame.</summary>
    private void LookForFlashes(bool hurries)
    {
        _frame++;
        _shown.Clear();
        if (World.Find("UI/UIRoot/BattleView") is { } view)
            Note(view);
        foreach (var (part, since) in _since)
        {
            if (_shown.Contains(part))
                continue;
            _since.Remove(part);
            if (_frame == since + 1 && !hurries && !Brief.Contains(part.Name) && part.Parent is { } whole && _shown.Contains(whole))
                Tell($"{whole.Name}/{part.Name} flashes for a frame");
        }

        void Note(SceneObject part)
        {
            if (!part.Active)
                return;
            _shown.Add(part);
            _since.TryAdd(part, hurries ? 0 : _frame);
            foreach (var child in part.Children)
                Note(child);
        }
    }

    private void LookAtControls(BattleHero own, SceneObject view)
    {
        var (hero, attributes) = (view.Find("Hero")!, own.UnitData.Attr!);
        Expect(IsNear(Amount(hero, "Hp/Fill"), Share(attributes.HP, attributes.GetMaxHp())), "own health", numbers: Text(Amount(hero, "Hp/Fill")));
        Expect(IsNear(Amount(hero, "Hp/Shield"), Share(own.ShieldController.AllShieldHP, attributes.GetMaxHp())), "own shield");
        Expect(hero.Find("Glow")!.Active == (own.AngryControl.state == AngryControl.AngryState.CASTING), "glow of rage");
        Expect((hero.Get<UiGroup>()?.Alpha ?? 1) == (own.IsAlive() ? 1 : 0.5f), "the hero's corner is faded", 5000);
        LookAtIcons(own, hero.Find("Buffs")!);
        if (IsShow)
            return;
        var manager = BattleManager.Instance;
        Expect(view.Find("BtnAuto/On")!.Active == manager.IsAutoFight, "the light of auto-fight");
        bool canRise = !ClientPlayer.IsPvp && manager.GetRebirthCoinNum() > 0 && manager.GetLevelRebornLeftCount() > 0;
        if (canRise && !_scene.GetAllHeros().Exists(one => one.IsAlive()))
            Expect(World.Find("UI/UIRoot/Rebirth") != null, "all have fallen, and whoever could rise is not asked", 3000);
        if (own.IsAlive() && BattleMain.Instance.GetLevelType() != BATTLE_LEVEL_TYPE.Guide) // a lesson shows the buttons one by one
            foreach (var (slot, name) in Buttons)
                LookAtButton(own, slot, view.Find(name)!);
    }

    private void LookAtIcons(BattleHero own, SceneObject row)
    {
        var wanted = Content.BuffIcons(own.EntityIndex).Where(buff => Content.BuffIcon(buff[0], buff[1]) != null).GroupBy(buff => buff[0])
            .Select(buffs => $"{Content.BuffIcon(buffs.Key, buffs.First()[1])!.Name} {buffs.Sum(buff => buff[2])}").Order();
        var shown = row.Children.Where(icon => icon.Active)
            .Select(icon => (icon.Find("Icon")!.Get<Image>()!.Sprite, Count: icon.Find("Count")!.Get<Label>()!.Text))
            .Where(icon => icon.Sprite != null).Select(icon => $"{icon.Sprite!.Name} {(icon.Count == "" ? "1" : icon.Count)}").Order();
        Expect(wanted.SequenceEqual(shown), "icons of buffs", numbers: $"{string.Join(", ", shown)} for {string.Join(", ", wanted)}");
    }

    private void LookAtButton(BattleHero own, int number, SceneObject button)
    {
        string name = $"button {number} of hero {own.UnitData.JobId}";
        var slot = own.GetComboSkill(number);
        Expect(button.Active == (slot != null), $"{name} {(button.Active ? "is" : "is not")} there", 3000);
        if (slot == null || !button.Active)
            return;
        // The skill before a follow-up may show a time of its own.
        if (slot.m_IsCoolDown || !slot.GetAllSkills().Exists(skill => skill.m_IsCoolDown || skill.m_QteTargetSkill is { m_IsCoolDown: true }))
        {
            float left = slot.m_IsCoolDown ? Share(slot.m_RealCdTime - slot.m_HasCoolTime, slot.m_RealCdTime) : 0, shown = Amount(button, "Plate/Wait");
            bool isTrue = IsNear(shown, left, 0.04f + 100f / Math.Max(slot.m_RealCdTime, 1000));
            Expect(isTrue, $"{name}: time left", numbers: $"{Text(shown)} for {Text(left)}");
            Expect(isTrue || shown > 0, $"{name} looks ready", 0, Text(left));
        }
        if (Rests(own) <= Rested)
            return;
        var icon = button.Find("Plate/Icon")!.Get<Image>()!;
        Expect(icon.Color.A == 1 || own.SkillController.m_SlotDisableIconList.Contains(number), $"{name} is dim");
        Expect(!button.Find("Break")!.Active && (button.Get<UiGroup>()?.Alpha ?? 1) == 1, $"{name} is faded or offers a break");
        if (slot.FreePhase >= 0)
            return;
        var wanted = slot.GetSkillByPhase(0) is { } skill ? Content.SkillIcon(skill.RealSkillId) : null;
        Expect(wanted == null || icon.Sprite == wanted, $"{name}: icon", numbers: icon.Sprite?.Name ?? "");
        Expect(Amount(button, "Window") <= 0.01f && !button.Find("Glow")!.Active, $"{name}: window or glow");
    }
}
