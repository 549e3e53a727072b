using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.InputCommands;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Presentation.Ornament;

/// <summary>Forwards calls from the simulation to the widgets of the battle UI.</summary>
/// <remarks>The UI is created when something is shown for the first time.</remarks>
public sealed class BattleUIOrnament : IBattleUIOrnament
{
    private const Key ToggleUiKey = Key.F2;

    private BattleUiRoot? _view;
    private BattleEventForwarder? _eventForwarder;
    private InputManager? _inputManager;

    public BattleHudView hudView => View.Hits;
    public InteractionProgressBar interactionInfo => View.ChestOpeningBar;

    internal UnitNameplates Nameplates => View.Nameplates;

    private BattleUiRoot View => _view is { Node.IsAlive: true } ? _view : _view = new BattleUiRoot();

    public void Show()
    {
        Display();
        View.Rooms.Refresh();
        _eventForwarder?.Dispose();
        _eventForwarder = new BattleEventForwarder(View.BossBars);
        _inputManager?.RemoveOnKeyCode(ToggleUiKey, OnToggleKey);
        _inputManager = InputManager.Instance;
        _inputManager.AddOnKeyCode(ToggleUiKey, OnToggleKey);
    }

    public void Display()
    {
        View.Top.Active = true;
        View.Hits.SetVisible(true);
    }

    public void Hide() => _view?.Top.Active = false;
    public void HideHudView() => _view?.Hits.SetVisible(false);
    public void UIEnter() => Display();
    public void UIExit() => Hide();
    public void OfflineEliteFinish() => Hide();
    public void ShowBattleResultView() => Hide();
    public void UpdateGraphic(int delta) => _view?.Update(delta);

    public void Dispose()
    {
        _eventForwarder?.Dispose();
        _inputManager?.RemoveOnKeyCode(ToggleUiKey, OnToggleKey);
        _view?.Node.Destroy();
        (_view, _eventForwarder, _inputManager) = (null, null, null);
    }

    public void Damage(BattleUnit? caster, BattleUnit target, long value) =>
        View.Hits.ShowNumber(caster, target, target.Avatar.m_ModelObj, target.IsMainActor() ? FloatingTextStyle.DamageToLocalHero
            : FloatingTextStyle.Damage, value);

    public void Crit(BattleUnit? caster, BattleUnit target, SceneObject? model, long value) =>
        View.Hits.ShowNumber(caster, target, model, FloatingTextStyle.Crit, value);

    public void BuffDamage(BattleUnit? caster, BattleUnit victim, SceneObject? model, long value) =>
        View.Hits.ShowNumber(caster, victim, model, FloatingTextStyle.Buff, value);

    public void AddHp(BattleUnit entity, SceneObject? model, long value) => View.Hits.ShowNumber(null, entity, model, FloatingTextStyle.Heal, value);
    public void Miss(BattleUnit? caster, BattleUnit target, SceneObject? model) =>
        View.Hits.ShowText(caster, target, model, LanguagesConfig.Localize("Battle_Miss"));
    public void Avoid(BattleUnit? caster, BattleUnit target, SceneObject? model) =>
        View.Hits.ShowText(caster, target, model, LanguagesConfig.Localize("Battle_Dodge"));
    public void ImgFloat(BattleEntity? caster, BattleEntity target, SceneObject? model, string iconName) => View.Hits.ShowIcon(caster, target, model, iconName);
    public void HideCombo() => _view?.Hits.HideCombo();

    public void AddBossInfo(int entityId, string? icon, string? name) => View.BossBars.Add(entityId).SetIconAndName(icon, name);
    public void ShowDragonMonsterInfo(int entityId, string? icon, string? name) => AddBossInfo(entityId, icon, name);
    public void SetBossHp(int entityId, int cur, int max, int hpNum) => FindBossBar(entityId)?.SetHp(cur, max, hpNum);
    public void ChangeBossHpValue(int entityId, int cur, int max, int hpNum) => FindBossBar(entityId)?.ChangeHp(cur, max, hpNum);
    public void SetBossHpCountTxt(int entityId, string text) => FindBossBar(entityId)?.SetCustomHpLayerText(text);
    public void SetGuildFakeInfo(int entityId) => FindBossBar(entityId)?.SwitchToFakeHp();
    public void GuildBossHpChange(int entityId, int changeValue) => FindBossBar(entityId)?.ChangeFakeHp(changeValue);
    public void ShowBossInfo(int entityId) => _view?.BossBars.Show(entityId);
    public void ShowNearestBossInfo() => _view?.BossBars.ShowNearestBossBar();
    public void HideBossInfo(int entityId) => _view?.BossBars.Hide(entityId);
    public void RemoveBossInfo(int entityId) => _view?.BossBars.Remove(entityId);
    public void HideAllBossInfo() => _view?.BossBars.HideAll();
    public void RemoveAllBossInfo() => _view?.BossBars.RemoveAll();
    public void ShowBossWarning(string? icon, string? name) => View.Warning.Show(icon, name);
    public void HideBossWarning() => _view?.Warning.Hide();
    public void SetBossStyleDisAbyImgs(BattleMonster monster) => FindBossBar(monster.EntityIndex)?.Icons.ShowAbilities(monster);
    public void SetBossStyleAbilityImg(BattleMonster monster, int ability, bool enabled) =>
        FindBossBar(monster.EntityIndex)?.Icons.SetAbilityIconEnabled(ability, enabled);
    public void SetBossStyleCustomImg(BattleMonster monster, string? iconRes, bool isEnable) =>
        FindBossBar(monster.EntityIndex)?.Icons.SetCustomIcon(iconRes, isEnable);
    public void SetBossRageProgress(int entityId, int current, int max, int time) => FindBossBar(entityId)?.SetRage(current, max, time);
    public void AddBossBuff(int entityId, int buffId, int skillId) => FindBossBar(entityId)?.Icons.ChangeBuffIconStackCount(buffId, skillId, 1);
    public void RemoveBossBuff(int entityId, int buffId, int skillId) => FindBossBar(entityId)?.Icons.ChangeBuffIconStackCount(buffId, skillId, -1);

    public void SetBossCycleSysMech(int entityId, int hash, string? icon, string? tip, string? lblContent, float progress) =>
        FindBossBar(entityId)?.Icons.SetMechanicIcon(hash, icon, tip, lblContent, progress);

    public void SetBossBuffSysMech(int entityId, int hash, string? icon, string? tip) => SetBossCycleSysMech(entityId, hash, icon, tip, null, 1);

    public void SetBossBuffSysMechDisable(int entityId, int hash, bool isDisable, string? disableTip) =>
        FindBossBar(entityId)?.Icons.SetMechanicIconDisabled(hash, isDisable, disableTip);

    public void HideBossSysMech(int entityId, int hash) => FindBossBar(entityId)?.Icons.RemoveMechanicIcon(hash);

    public void MonsterAvatarChange(BattleMonster monster)
    {
        if (DataManager.GetContainer<MonstersConfig>().GetData(monster.m_CurDisplayId) is { } config)
            FindBossBar(monster.EntityIndex)?.SetIconAndName(config.monsterIcon, BattleMonster.GetLocalizedName(config));
    }

    public void AddEnemy(BattleUnit unit) => View.Markers.Add(unit);
    public void RemoveEnemy(int entityId) => _view?.Markers.Remove(entityId);
    public void CheckPvpTag() => Nameplates.UpdateTeamMarkers();
    public void ShowForwordTip(bool left) => GameLuaBridge.BattleViewShowForwordTip(left);
    public void ShowMonsterClear() => GameLuaBridge.BattleViewShowMonsterClearTip();
    public void UpdateCurrentSceneProgress() => _view?.Rooms.Refresh();
    public void ShenyuanCountdown(int wave, int seconds) => View.WaveCountdown.Show(wave, seconds);
    public void ShowViewBuffInfo(BuffConfig config, int duration) => View.Buffs.Show(config, duration);
    public void HideViewBuffInfo(int buffId) => _view?.Buffs.Hide(buffId);
    public OrnamentSkill? PlaySkillImageAni(string? clipName, string? imgName) => View.ShowSkillNameImage(clipName, imgName);

    private BossBar? FindBossBar(int entityId) => _view?.BossBars.Find(entityId);

    private void OnToggleKey(InputStatus status, int data, ReadOnlySpan<EventArg> args)
    {
        if (status == InputStatus.Up && _view != null)
            _view.Node.Active = !_view.Node.Active;
    }
}
