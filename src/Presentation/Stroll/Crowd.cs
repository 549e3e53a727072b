namespace Frameward.Presentation.Stroll;

/// <summary>Fills the stage around the hero with monsters, all in the picture, to see what many of them cost.</summary>
public static class Crowd
{
    const int Rows = 6;

    static readonly string[] Kinds = ["Barkling", "Puffcap", "Tusker", "Moth", "Lancer", "Wisp"];

    public static void Place(int count)
    {
        if (World.FindAny<Stroller>() is not { } hero) return;
        int across = (count + Rows - 1) / Rows;
        for (int i = 0; i < count; i++)
        {
            string kind = Kinds[(i + i / Rows) % Kinds.Length];
            if (Assets.Built<Template>("Models/Monster/" + kind)?.Make() is not { } unit) return;
            float x = (i / Rows + 0.5f) / across * 12 - 6, z = 2 - i % Rows * 0.8f;
            unit.At = hero.Object.At + new Vec3(x + 1.7f + z * 0.2f, 0, z);
            unit.Euler = new Vec3(0, 270, 0);
            string clips = kind switch { "Tusker" => "beast", "Moth" or "Wisp" => "flyer", _ => "humanoid" };
            unit.Add<StageFigure>().TakeClips("Animation/" + clips);
            unit.Get<StageFigure>()!.Show(i % 2 == 0 ? "action_run" : "action_idle", 0);
        }
    }
}
