/*
 * Fills the icon row of a boss from templates that are copied when an ability, buff or mechanic
 * first appears. Three dictionaries, keyed by ability, buff id and mechanic hash, hold the copies
 * so that later calls update the same icon. Ability and buff icons stay in their dictionaries once
 * created, while mechanic icons leave through RemoveMechanicIcon. MechanicIcon handles its own
 * presses and opens or closes the tooltip through Lua.
 */
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Presentation.Ornament;

/// <summary>Shows icons below a boss's health bar: abilities, special mechanics, buffs and one custom icon.</summary>
internal sealed class BossIcons(SceneObject row)
{
    private static readonly Color DisabledColor = new(0.45f, 0.45f, 0.5f, 0.8f);

    private readonly Dictionary<int, Image> _abilityIcons = [];
    private readonly Dictionary<int, (SceneObject Node, int Count)> _buffIcons = [];
    private readonly Dictionary<int, MechanicIcon> _mechanicIcons = [];

    public void ShowAbilities(BattleMonster monster)
    {
        // Icons are created once, but the tint is refreshed on each call from the abilities the
        // monster has at that moment.
        foreach (int ability in monster.m_EnableAbilityList)
        {
            if (!_abilityIcons.ContainsKey(ability))
            {
                var image = _abilityIcons[ability] = row.GetOrAddChild("Abilities/Ability").Copy().GetOrAdd<Image>();
                image.Show(BattleUiHelper.LoadBuffIcon("Ability_" + ability));
            }
            SetAbilityIconEnabled(ability, monster.StateController.HasAbility((UNIT_ABILITY_TYPE)ability));
        }
    }

    /// <summary>
    /// An ability without an icon is ignored, so this may be called before ShowAbilities.
    /// </summary>
    public void SetAbilityIconEnabled(int ability, bool isOn) => _abilityIcons.GetValueOrDefault(ability)?.Color = isOn ? Color.White : DisabledColor;

    public void SetCustomIcon(string? icon, bool isShown) => row.GetOrAddChild<Image>("Custom").Show(isShown ? BattleUiHelper.LoadBuffIcon(icon) : null);

    /// <summary>Changes the displayed stack count of a buff.</summary>
    public void ChangeBuffIconStackCount(int buffId, int skillId, int change)
    {
        if (!_buffIcons.TryGetValue(buffId, out var buff))
        {
            // Without a sprite nothing is stored: the change is not counted, and the next call
            // tries to load the icon again.
            if (BattleUiHelper.LoadBuffIcon(DataManager.GetContainer<BuffsConfig>().GetData(buffId, skillId)?.icon) is not { } sprite)
                return;
            buff.Node = row.GetOrAddChild("Buffs/Buff").Copy();
            buff.Node.GetOrAdd<Image>().Sprite = sprite;
        }
        // The count stops at zero: one stack changed by -3 gives 0, and a following +1 gives 1. At
        // zero the icon is only hidden, ready for reuse.
        buff.Count = Math.Max(0, buff.Count + change);
        buff.Node.Active = buff.Count > 0;
        buff.Node.GetOrAddChild<Label>("Count").Text = buff.Count > 1 ? buff.Count.ToString() : "";
        // The tuple is a value copy, so the new count and node are lost unless it is written back.
        _buffIcons[buffId] = buff;
    }

    public void SetMechanicIcon(int hash, string? icon, string? tip, string? text, float progress)
    {
        // The first call for a hash creates the icon; later ones only refresh its content. A
        // disabled icon keeps its grey tint, because Set does not touch the colours.
        if (!_mechanicIcons.TryGetValue(hash, out var mechanism))
            _mechanicIcons[hash] = mechanism = row.GetOrAddChild("Mechanisms/Mechanism").Copy().Add<MechanicIcon>();
        mechanism.Set(icon, tip, text, progress);
    }

    public void SetMechanicIconDisabled(int hash, bool isDisabled, string? tip) => _mechanicIcons.GetValueOrDefault(hash)?.Disable(isDisabled, tip);

    public void RemoveMechanicIcon(int hash)
    {
        if (_mechanicIcons.Remove(hash, out var mechanism))
            mechanism.SceneObject.Destroy();
    }

    /// <summary>An icon with a progress ring. It shows a tooltip while it is pressed.</summary>
    private sealed class MechanicIcon : Component
    {
        private const string TipViewName = "BattleSysMechTipView";

        private string? _icon, _tip, _disabledTip;
        private bool _isDisabled, _isTipShown;

        protected override void OnCreate()
        {
            var touch = SceneObject.GetOrAdd<PointerEvents>();
            touch.Down.Add(_ => ShowTip());
            touch.Up.Add(_ => HideTip());
        }

        // The icon receives no Up event if it is hidden or destroyed while it is pressed.
        protected override void OnDisable() => HideTip();

        public void Set(string? icon, string? tip, string? text, float progress)
        {
            // The sprite is loaded only when the name changes, since progress updates may repeat
            // the same icon.
            if (icon != _icon)
                SceneObject.GetOrAddChild<Image>("Icon").Show(BattleUiHelper.LoadBuffIcon(icon));
            (_icon, _tip) = (icon, tip);
            SceneObject.GetOrAddChild<Label>("Text").Show(text);
            SceneObject.GetOrAddChild<Image>("Ring").SetFillImmediately(progress);
        }

        /// <summary>
        /// The disabled tip is stored apart from the normal one, so enabling the icon again brings
        /// back the tip given to Set.
        /// </summary>
        public void Disable(bool isDisabled, string? tip)
        {
            (_isDisabled, _disabledTip) = (isDisabled, tip);
            SceneObject.GetOrAddChild<Image>("Icon").Color = isDisabled ? DisabledColor : Color.White;
            SceneObject.GetOrAddChild<Image>("Ring").Color = isDisabled ? DisabledColor : Palette.Gold;
        }

        private void ShowTip()
        {
            if (string.IsNullOrEmpty(_isDisabled ? _disabledTip : _tip))
                return;
            // Only the view opened for an enabled icon has to be closed later. The normal tip of a
            // disabled icon is left alone by HideTip.
            _isTipShown = !_isDisabled;
            if (_isDisabled)
                GameLuaBridge.ShowNormalTip(_disabledTip);
            else
                GameLuaBridge.SendLuaToOpenView(ViewEvents.ShowBattleSysMechTip, TipViewName, EventArg.FromObject(SceneObject.WorldPosition), _tip);
        }

        private void HideTip()
        {
            // The flag limits the hide event to a tip that was opened, and to one event if Up is
            // followed by OnDisable.
            if (_isTipShown)
                GameLuaBridge.SendLuaToOpenView(ViewEvents.HideBattleSysMechTip, TipViewName);
            _isTipShown = false;
        }
    }
}
