using System.Globalization;

namespace Frameward.Engine;

/// <summary>
/// Plays scripted input, with or without a window. Each line starts with the number of the frame in which it is executed, or with "+" and the number
/// of frames since the previous line. Lines that start with "until" wait for a UI object instead. "#" starts a comment.
/// </summary>
/// <remarks>
/// Commands: down KEY, up KEY, tap KEY, click X Y (pixels, y up), press PATH, type TEXT, shot FILE, quit. Paths start below the
/// canvas. If a command cannot be executed, the program ends with exit code 5.
/// </remarks>
public sealed class InputScript
{
    public const int FailedExitCode = 5;

    private const int MaxWaitFrames = 3600;

    private enum Command { Until, Down, Up, Tap, Click, Press, Type, Shot, Quit }

    /// <summary>One line of the script. If <see cref="IsRelative"/> is true, <see cref="Frame"/> is counted from the previous line.</summary>
    private sealed record Step(int Line, Command Command, int Frame, bool IsRelative, string Text, Key Key, Vec2 At);

    private readonly string _file;
    private readonly Step[] _steps;
    private int _next, _frame, _last;
    private SceneObject? _awaited;

    private InputScript(string file, string[] lines)
    {
        _file = file;
        var read = new List<Step>();
        for (int i = 0; i < lines.Length; i++)
        {
            string line = lines[i].Split('#')[0].Trim();
            if (line.Length > 0)
                read.Add(Read(line, i + 1));
        }
        _steps = [.. read];
    }

    public bool IsDone => _next == _steps.Length;

    /// <summary>Loads a script from a file. Throws an <see cref="InvalidDataException"/> with the file and line if the script is invalid.</summary>
    public static InputScript Load(string file) => new(file, File.ReadAllLines(file));

    /// <summary>Parses a script from a string. The name is used in messages.</summary>
    public static InputScript Parse(string name, string text) => new(name, text.Split('\n'));

    /// <summary>Adds the events that are due in this frame to the queue.</summary>
    internal void Play(InputQueue feed)
    {
        _frame++;
        while (_next < _steps.Length)
        {
            Step step = _steps[_next];
            if (step.Command == Command.Until)
            {
                _awaited = Find(step.Text);
                if (_awaited is not { ActiveInScene: true })
                {
                    if (_frame - _last > MaxWaitFrames)
                        Fail(step, $"\"{step.Text}\" did not appear within {MaxWaitFrames} frames");
                    return;
                }
            }
            else
            {
                if (_frame < (step.IsRelative ? _last + step.Frame : step.Frame) || IsTooSoon(step))
                    return;
                _awaited = null;
            }
            _last = _frame;
            _next++;
            Execute(step, feed);
        }
    }

    /// <summary>Called when the program ends. Logs an error if the script is still waiting for a UI object. Other remaining commands are ignored.</summary>
    internal void End()
    {
        if (Application.ExitCode == 0 && !IsDone && _steps[_next] is { Command: Command.Until } step)
            Fail(step, $"\"{step.Text}\" did not appear before the end");
    }

    /// <summary>
    /// Returns whether the step must wait until its target accepts input. The target is the object
    /// to press, or the object that the previous "until" line waited for.
    /// </summary>
    private bool IsTooSoon(Step step)
    {
        SceneObject? meant = step.Command switch
        {
            Command.Press => Find(step.Text),
            Command.Shot or Command.Quit => null,
            _ => _awaited,
        };
        return meant.Exists() && !Ui.IsReadyForInput(meant);
    }

    private void Execute(Step step, InputQueue feed)
    {
        switch (step.Command)
        {
            case Command.Down:
                feed.KeyDown(step.Key);
                break;
            case Command.Up:
                feed.KeyUp(step.Key);
                break;
            case Command.Tap:
                feed.KeyDown(step.Key);
                feed.KeyUp(step.Key);
                break;
            case Command.Click:
                Click(feed, step.At);
                break;
            case Command.Press:
                Press(step, feed);
                break;
            case Command.Type:
                feed.Text(step.Text);
                break;
            case Command.Shot when MainLoop.Window == null:
                Log.Warn($"{_file}, line {step.Line}: the screenshot {step.Text} is skipped, because there is no window");
                break;
            case Command.Shot:
                var photographer = new SceneObject("Screenshot") { KeepOnSceneChange = true };
                photographer.Add<ScreenshotTaker>().StartCoroutine(SaveScreenshot(step, photographer));
                break;
            case Command.Quit:
                Application.Quit();
                break;
        }
    }

    private void Press(Step step, InputQueue feed)
    {
        if (Find(step.Text) is not { ActiveInScene: true } o || o.Get<LayoutBox>() is not { } box)
        {
            Fail(step, $"there is no active UI object \"{step.Text}\"");
            return;
        }
        Vec2 middle = box.ScreenRect.Center;
        SceneObject? touched = Ui.HitTest(middle);
        for (SceneObject? above = touched; above != null; above = above.Parent)
        {
            if (above != o)
                continue;
            Click(feed, middle);
            return;
        }
        Fail(step, touched == null ? $"\"{step.Text}\" does not react to pointers" : $"\"{step.Text}\" is covered by \"{touched.Name}\"");
    }

    /// <summary>Waits until the frame is drawn and saves it as an image.</summary>
    private IEnumerator<Wait> SaveScreenshot(Step step, SceneObject photographer)
    {
        yield return Wait.EndOfFrame;
        Screen.Capture(null, picture =>
        {
            try
            {
                File.WriteAllBytes(step.Text, picture.ToPng());
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Fail(step, e.Message);
            }
        });
        photographer.Destroy();
    }

    private sealed class ScreenshotTaker : Component;

    private static void Click(InputQueue feed, Vec2 at)
    {
        feed.PointerMove(0, at);
        feed.PointerDown(0, at);
        feed.PointerUp(0, at);
    }

    private static SceneObject? Find(string path)
    {
        foreach (Canvas canvas in RenderList.Canvases)
        {
            if ((canvas.Object.Name == path ? canvas.Object : canvas.Object.Find(path)) is { } found)
                return found;
        }
        return null;
    }

    private void Fail(Step step, string why)
    {
        Log.Error($"{_file}, line {step.Line}: {why}");
        _next = _steps.Length;
        Application.Quit(FailedExitCode);
    }

    private Step Read(string line, int number)
    {
        string[] words = line.Split((char[]?)null, 2, StringSplitOptions.RemoveEmptyEntries);
        string rest = words.Length > 1 ? words[1].Trim() : "";
        if (words[0] == "until")
            return new(number, Command.Until, 0, true, rest.Length > 0 ? rest : throw Wrong("a path is missing"), Key.None, default);
        if (!int.TryParse(words[0], NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int frame) || frame < 0)
            throw Wrong($"\"{words[0]}\" is not a frame number");

        words = rest.Split((char[]?)null, 2, StringSplitOptions.RemoveEmptyEntries);
        rest = words.Length > 1 ? words[1].Trim() : "";
        if (words.Length == 0 || !char.IsAsciiLetterLower(words[0][0]) || !Enum.TryParse(words[0], ignoreCase: true, out Command command)
            || command == Command.Until)
            throw Wrong("a command is missing: down, up, tap, click, press, type, shot or quit");
        var step = new Step(number, command, frame, line[0] == '+', rest, Key.None, default);
        switch (command)
        {
            case Command.Down or Command.Up or Command.Tap:
                return Keys.TryParse(rest, out Key key) ? step with { Key = key } : throw Wrong($"there is no key \"{rest}\"");
            case Command.Click:
                string[] numbers = rest.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
                if (numbers.Length == 2 && float.TryParse(numbers[0], CultureInfo.InvariantCulture, out float x)
                    && float.TryParse(numbers[1], CultureInfo.InvariantCulture, out float y))
                    return step with { At = new(x, y) };
                throw Wrong("two numbers are expected");
            case Command.Quit:
                return step;
            default:
                return rest.Length > 0 ? step : throw Wrong($"\"{words[0]}\" needs an argument");
        }

        InvalidDataException Wrong(string what) => new($"{_file}, line {number}: {what}");
    }
}
