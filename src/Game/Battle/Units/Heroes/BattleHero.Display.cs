using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.View.Huds;

namespace Frameward.Game.Battle.Units.Heroes;

// Visuals and sounds of a hero. Nothing in this file affects the simulation.
public partial class BattleHero
{
    private string m_RebirthSoundKey = "";
    private string m_DeadSoundKey = "";

    /// <summary>Whether the initial black screen has faded out. Animations and effects of special outfits do not start until then.</summary>
    public bool IsCheckedBattleFashion { get; private set; }

    /// <summary>False if the hero is hidden by an invisibility buff or by the scene layers. Not affected by Show.</summary>
    internal override bool IsVisibleToLocalPlayer => base.IsVisibleToLocalPlayer && CurScene.CheckHeroVisible(this);

    private protected override string MixerPath => IsMainActor() ? "Master/Sound/MainPlayer" : "Master/Sound/OtherPlayer";

    /// <summary>Returns the job-specific suffix that is appended to a skill's animation folder path.</summary>
    public string? GetJobAniClipPath() => JobConfig?.aniClipPathType;

    /// <summary>Unused. Returns whether the hero's outfit is configured as visible in battles.</summary>
    public override bool IsBattleFashionShow() => m_PlayerData is { IsBattleFashionShow: true };

    /// <summary>Shows or hides the hero together with its shadow, name, HP bar and pet.</summary>
    public void Show(bool isShow)
    {
        if (isShow)
            Avatar.Show();
        else
            Avatar.Hide();
        SetShadowEnable(true);
        SetHudVisible(HUD_TYPE.Name, isShow);
        SetHudVisible(HUD_TYPE.HP, isShow && !IsMainActor());
        BattlePet?.Show(isShow);
    }

    /// <summary>Sends the hero's current HP and shields to the scripted UI.</summary>
    internal void UpdateHpViews() => BattleManager.Instance.UpdateRoleHpInfo(GetRoleId(), Attr.HP, Attr.GetMaxHp(), ShieldController.AllShieldHP);

    public override void AddShadow()
    {
        m_Shadow ??= SpawnShadow(IsMainActor() ? "EF_Common_JDGQ" : "EF_Common_JDGQ_1");
        base.AddShadow();
    }

    /// <summary>Shows or hides the disconnect icon above the hero. In 3v3 levels, the icon is not shown for hidden heroes.</summary>
    public void OfflineStatus(bool isConnect)
    {
        if (!isConnect)
            SetHudVisible(HUD_TYPE.Transform, false);
        if (isConnect || Avatar.IsShow || !BattleManager.Instance.Is3v3Level())
            SetHudVisible(HUD_TYPE.Reconnect, !isConnect);
    }

    /// <summary>Plays a sound at the hero's position after the given delay, in ms of battle time.</summary>
    public void PlaySound(string key, int audioId, int waitTime)
    {
        if (audioId == 0)
            return;
        if (waitTime == 0)
            PlayAudio(audioId, Avatar.m_RootTransform);
        else
            BTimerManager.Instance.AddLogicTimer(key, new FFactor(waitTime, 1), args => PlayAudio(args[0].Int, Avatar.m_RootTransform), audioId);
    }

    private void InitHudElements(PlayerData player)
    {
        BattleHelper.SetActorName(this, true, Label.EscapeTags(player.RoleName ?? ""));
        if (IsMainActor())
            GetHud<UnitNameHud>(HUD_TYPE.Name)?.SetColor(123 / 255f, 1, 109 / 255f, 1);
        SetHudVisible(HUD_TYPE.Title, false);
        SetHudVisible(HUD_TYPE.HP, !IsMainActor());
    }

    private void OnBattleFadeIn(int type, ReadOnlySpan<EventArg> args)
    {
        IsCheckedBattleFashion = true;
        var idle = ActionStateController.GetActionState(ACTION_STATE.Idle) as IdleActionState;
        if (m_PlayerData is { IsBattleFashion: true })
        {
            Avatar.ChangeBattleFashion();
            idle?.PlayBattleFashion();
        }
        if (m_PlayerData is { IsShowBattleFashionIdolum: true })
        {
            idle?.InitBattleFashionEff(this);
            idle?.PlayBattleFashionEff();
        }
    }
}
