namespace Frameward.RandomBattles.Tests;

/// <summary>
/// A part of the content and events of random battles. Implementations must not keep any state between battles, because each battle is played several times and
/// must always take the same course.
/// </summary>
public interface ITheme
{
    /// <summary>Adds config rows and files. Themes run one after another, so the rows can refer to those of earlier themes.</summary>
    void AddContent(TrialContent content, RandomSource random);

    /// <summary>Triggers random events before a step. Only called during the random part of the battle.</summary>
    void Act(TrialBattle battle, RandomSource random) { }

    /// <summary>Stops all random activity, so that the heroes become idle.</summary>
    void StopActivity(TrialBattle battle) { }
}
