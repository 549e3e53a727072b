namespace Frameward.Game.Shell.LuaHost;

/// <summary>The events that are sent to all views. The names are those of the handler functions. Other notifications are functions of the bridge.</summary>
public static class ViewEvents
{
    /// <summary>Sent when the battle is paused.</summary>
    [EventArguments] public const string PauseBattle = "PauseBattle";

    /// <summary>Sent when the battle continues after a pause.</summary>
    [EventArguments] public const string ResumeBattle = "ResumeBattle";

    /// <summary>Sent when the black screen at the start of a room has disappeared.</summary>
    [EventArguments("whether the battle begins")] public const string FinishBattleBlackScreen = "FinishBattleBlackScreen";

    /// <summary>Sent when the players leave a room for the next one.</summary>
    [EventArguments] public const string BeginBattleSceneTransfer = "BeginBattleSceneTransfer";

    /// <summary>Sent when the players have entered the next room.</summary>
    [EventArguments] public const string FinishBattleSceneTransfer = "FinishBattleSceneTransfer";

    /// <summary>Sent when a boss appears.</summary>
    [EventArguments] public const string BossCome = "BossCome";

    /// <summary>Sent when the HP or the shields of a hero have changed.</summary>
    [EventArguments("role", "HP", "max HP", "shields")] public const string HpChange = "Battle_HpChange";

    /// <summary>Sent when a hero dies.</summary>
    [EventArguments("role")] public const string HeroDead = "Battle_HeroDead";

    /// <summary>Sent when a hero is revived.</summary>
    [EventArguments("role")] public const string HeroRebirth = "Battle_HeroRebirth";

    /// <summary>Sent when a player has left the battle.</summary>
    [EventArguments("role", "its name or nil")] public const string HeroLeave = "Battle_HeroLeave";

    /// <summary>Sent when a hero receives a buff that reduces its HP.</summary>
    [EventArguments("role")] public const string HeroBanBuff = "Battle_HeroBanBuff";

    /// <summary>Sent when a hero has no more buffs that reduce its HP.</summary>
    [EventArguments("role")] public const string ResetHpColor = "Battle_ResetHpColor";

    /// <summary>Sent when a hero receives a buff that has an icon.</summary>
    [EventArguments("role", "buff", "skill")] public const string HeroAddBuff = "Battle_HeroAddBuff";

    /// <summary>Sent when a hero loses a buff that has an icon.</summary>
    [EventArguments("role", "buff", "skill")] public const string HeroRemoveBuff = "Battle_HeroRemoveBuff";

    /// <summary>Sent when a buff that has an icon is about to end.</summary>
    [EventArguments("role", "buff", "skill")] public const string HeroBuffIconPlay = "Battle_HeroBuffIconPlay";

    /// <summary>Sent when a buff that was about to end is extended.</summary>
    [EventArguments("role", "buff", "skill")] public const string HeroBuffIconStop = "Battle_HeroBuffIconStop";

    /// <summary>Sent when the rage of a hero has changed.</summary>
    [EventArguments("role", "share of the bar")] public const string UpdateAngry = "Battle_UpdateAngry";

    /// <summary>Sent when the rage mode of a hero starts.</summary>
    [EventArguments("role", "share of the bar")] public const string StartAngry = "Battle_StartAngry";

    /// <summary>Sent when the rage mode of a hero ends.</summary>
    [EventArguments("role", "share of the bar")] public const string EndAngry = "Battle_EndAngry";

    /// <summary>Sent when a script calls the function with this name in PandoraSystem.</summary>
    [EventArguments("most", "cooldown in ms", "unit")] public const string UpdatePandora30211 = "Battle_UpdatePandora30211";

    /// <summary>Sent when a script calls the function with this name in PandoraSystem.</summary>
    [EventArguments("ms")] public const string UpdatePandora30213 = "Battle_UpdatePandora30213";

    /// <summary>Sent when the hero has stopped and ignores the current position of the joystick.</summary>
    [EventArguments] public const string UpdateJoystickMovePos = "UpdateJoystickMovePos";

    /// <summary>Sent when the frame rate is low.</summary>
    [EventArguments] public const string BattleFpsLow = "BattleFpsLow";

    // The scripts open a view for the following events

    /// <summary>Sent when the player opens the description of a boss mechanic.</summary>
    [EventArguments("place on the stage", "text")] public const string ShowBattleSysMechTip = "ShowBattleSysMechTip";

    /// <summary>Sent when the player closes the description of a boss mechanic.</summary>
    [EventArguments] public const string HideBattleSysMechTip = "HideBattleSysMechTip";

    /// <summary>Sent when the player's hero has died and can be revived.</summary>
    [EventArguments("whether nobody else is left")] public const string ShowRevivePopView = "ShowRevivePopView";

    /// <summary>Sent when a level asks whether the players want to continue.</summary>
    [EventArguments("an empty text")] public const string ShowConfirmNextStepsView = "ShowConfirmNextStepsView";
}
