namespace Frameward.RandomBattles.Tests;

/// <summary>A part of what random battles are made of. It keeps nothing: one battle is played several times, and each time must go the same way.</summary>
public interface ITheme
{
    /// <summary>Adds its rows and files. Themes write one after another, so a row may name what an earlier one has written.</summary>
    void AddContent(TrialContent content, RandomSource random);

    /// <summary>What it lets happen before a step, while the battle is wild.</summary>
    void Act(TrialBattle battle, RandomSource random) { }

    /// <summary>Ends what would go on by itself, so that the battle comes to rest.</summary>
    void StopActivity(TrialBattle battle) { }
}
