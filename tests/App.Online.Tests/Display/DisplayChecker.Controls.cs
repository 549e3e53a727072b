namespace Frameward.App.Tests.Display;

// Checks the local player's HUD: the HP bar, icons, buttons and the revival dialog.
internal sealed partial class DisplayChecker
{
    private static readonly (int Slot, string Name)[] SkillButtons =
        [(0, "BtnAttack"), (1, "BtnSkill1"), (2, "BtnSkill2"), (3, "BtnSkill3"), (4, "BtnSkill4"), (8, "BtnDodge")];

    /// <summary>UI elements that may be visible for only one frame, for example because a hit removes them.</summary>
    private static readonly string[] ShortLivedUiElements = ["Guard", "Glow", "Break", "Buff"];

    /// <summary>The visible UI elements, with the frame in which each became visible.</summary>
    private readonly Dictionary<SceneObject, int> _firstVisibleFramesByUiElement = [];

    private readonly HashSet<SceneObject> _visibleUiElements = [];
    private int _frame;

    /// <summary>Reports UI elements that are visible for only one frame.</summary>
    private void CheckForFlickering(bool isCatchingUp)
    {
        _frame++;
        _visibleUiElements.Clear();
        if (World.Find("UI/UIRoot/BattleView") is { } view)
            AddVisiblePart(view);
        foreach (var (part, since) in _firstVisibleFramesByUiElement)
        {
            if (_visibleUiElements.Contains(part))
                continue;
            _firstVisibleFramesByUiElement.Remove(part);
            if (_frame == since + 1 && !isCatchingUp && !ShortLivedUiElements.Contains(part.Name) && part.Parent is { } parent
                && _visibleUiElements.Contains(parent))
                ReportError($"{parent.Name}/{part.Name} was visible for a single frame");
        }

        void AddVisiblePart(SceneObject part)
        {
            if (!part.Active)
                return;
            _visibleUiElements.Add(part);
            _firstVisibleFramesByUiElement.TryAdd(part, isCatchingUp ? 0 : _frame);
            foreach (var child in part.Children)
                AddVisiblePart(child);
        }
    }

    private void CheckLocalHeroUi(BattleHero localHero, SceneObject view)
    {
        var (hero, attributes) = (view.Find("Hero")!, localHero.UnitData.Attr!);
        Check(IsNear(GetFillAmount(hero, "Hp/Fill"), GetFraction(attributes.HP, attributes.GetMaxHp())), "the HP bar of the local hero is wrong",
            numbers: Format(GetFillAmount(hero, "Hp/Fill")));
        Check(IsNear(GetFillAmount(hero, "Hp/Shield"), GetFraction(localHero.ShieldController.AllShieldHP, attributes.GetMaxHp())),
            "the shield bar of the local hero is wrong");
        Check(hero.Find("Glow")!.Active == (localHero.IsAlive() && localHero.AngryControl.state == AngryControl.AngryState.CASTING),
            "the rage glow does not match the hero's state", 5000);
        Check((hero.Get<UiGroup>()?.Alpha ?? 1) == (localHero.IsAlive() ? 1 : 0.5f), "the opacity of the hero's status does not match its state", 5000);
        CheckBuffIcons(localHero, hero.Find("Buffs")!);
        if (IsShow)
            return;
        var manager = BattleManager.Instance;
        Check(view.Find("BtnAuto/On")!.Active == manager.IsAutoFight, "the auto-battle button does not match the setting");
        bool canRevive = !ClientPlayer.IsPvp && manager.GetRebirthCoinNum() > 0 && manager.GetLevelRebornLeftCount() > 0;
        if (canRevive && !_scene.GetAllHeros().Exists(one => one.IsAlive()))
            Check(World.Find("UI/UIRoot/Rebirth") != null, "all heroes are dead, but the revival dialog is not shown", 3000);
        if (localHero.IsAlive() && BattleMain.Instance.GetLevelType() != BATTLE_LEVEL_TYPE.Guide) // the tutorial adds the buttons gradually
            foreach (var (slot, name) in SkillButtons)
                CheckSkillButton(localHero, slot, view.Find(name)!);
    }

    private void CheckBuffIcons(BattleHero localHero, SceneObject row)
    {
        var expected = GameApi.GetVisibleBuffs(localHero.EntityIndex).Where(buff => GameApi.LoadBuffIcon(buff[0], buff[1]) != null).GroupBy(buff => buff[0])
            .Select(buffs => $"{GameApi.LoadBuffIcon(buffs.Key, buffs.First()[1])!.Name} {buffs.Sum(buff => buff[2])}").Order();
        var shown = row.Children.Where(icon => icon.Active)
            .Select(icon => (icon.Find("Icon")!.Get<Image>()!.Sprite, Count: icon.Find("Count")!.Get<Label>()!.Text))
            .Where(icon => icon.Sprite != null).Select(icon => $"{icon.Sprite!.Name} {(icon.Count == "" ? "1" : icon.Count)}").Order();
        Check(expected.SequenceEqual(shown), "the buff icons are wrong", numbers: $"{string.Join(", ", shown)}, expected {string.Join(", ", expected)}");
    }

    private void CheckSkillButton(BattleHero localHero, int number, SceneObject button)
    {
        string name = $"button {number} of hero {localHero.UnitData.JobId}";
        var slot = localHero.GetComboSkill(number);
        Check(button.Active == (slot != null), $"{name} is wrongly {(button.Active ? "visible" : "hidden")}", 3000);
        if (slot == null || !button.Active)
            return;
        // Skip this check if the slot is ready but one of its skills is on cooldown, because the button may then show either state.
        if (slot.m_IsCoolDown || !slot.GetAllSkills().Exists(skill => skill.m_IsCoolDown || skill.m_QteTargetSkill is { m_IsCoolDown: true }))
        {
            float left = slot.m_IsCoolDown ? GetFraction(slot.m_RealCdTime - slot.m_HasCoolTime, slot.m_RealCdTime)
                : 0, shown = GetFillAmount(button, "Plate/Wait");
            bool isTrue = IsNear(shown, left, 0.04f + 100f / Math.Max(slot.m_RealCdTime, 1000));
            Check(isTrue, $"{name}: the remaining cooldown is wrong", numbers: $"{Format(shown)}, expected {Format(left)}");
            Check(isTrue || shown > 0, $"{name} looks ready during its cooldown", 0, Format(left));
        }
        if (GetIdleMs(localHero) <= MinIdleMs)
            return;
        var icon = button.Find("Plate/Icon")!.Get<Image>()!;
        Check(icon.Color.A == 1 || localHero.SkillController.m_SlotDisableIconList.Contains(number), $"{name} is dimmed, although the skill can be used");
        Check(!button.Find("Break")!.Active && (button.Get<UiGroup>()?.Alpha ?? 1) == 1,
            $"{name} is faded or highlighted as a cancel, although the hero is idle");
        if (slot.FreePhase >= 0)
            return;
        var expected = slot.GetSkillByPhase(0) is { } skill ? GameApi.LoadSkillIcon(skill.RealSkillId) : null;
        Check(expected == null || icon.Sprite == expected, $"{name} has the wrong icon", numbers: icon.Sprite?.Name ?? "");
        Check(GetFillAmount(button, "Window") <= 0.01f && !button.Find("Glow")!.Active,
            $"{name} shows a combo window or a glow, although no combo has started");
    }
}
