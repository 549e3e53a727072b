using System.Globalization;

namespace Frameward.Engine;

/// <summary>
/// Plays scripted input. Each line starts with a frame number, or with "+" and the number of frames since the previous line. A line "until PATH" waits for a UI
/// object instead. "#" starts a comment.
/// </summary>
/// <remarks>
/// Commands: down KEY, up KEY, tap KEY, click X Y (pixels, y up), press PATH, type TEXT, shot FILE, quit. PATH is relative to the canvas. If a command cannot
/// be executed, the program exits with code 5.
/// </remarks>
public sealed class InputScript
{
    public const int FailureExitCode = 5;

    private const int MaxWaitFrames = 3600;

    private enum Command { Until, Down, Up, Tap, Click, Press, Type, Shot, Quit }

    /// <summary>One line of the script. If <see cref="IsRelative"/> is true, <see cref="Frame"/> is the number of frames since the previous line.</summary>
    private sealed record Step(int Line, Command Command, int Frame, bool IsRelative, string Text, Key Key, Vec2 Position);

    private readonly string _file;
    private readonly Step[] _steps;
    private int _nextStep, _currentFrame, _previousStepFrame;
    private SceneObject? _awaitedObject;

    private InputScript(string file, string[] lines)
    {
        _file = file;
        var steps = new List<Step>();
        for (int i = 0; i < lines.Length; i++)
        {
            string line = lines[i].Split('#')[0].Trim();
            if (line.Length > 0)
                steps.Add(ParseStep(line, i + 1));
        }
        _steps = [.. steps];
    }

    public bool IsDone => _nextStep == _steps.Length;

    /// <summary>Loads a script from a file. Throws an <see cref="InvalidDataException"/> with the file and line if the script is invalid.</summary>
    public static InputScript Load(string file) => new(file, File.ReadAllLines(file));

    /// <summary>Parses a script from a string. The name is only used in errors and warnings.</summary>
    public static InputScript Parse(string name, string text) => new(name, text.Split('\n'));

    /// <summary>Adds the events that are due in this frame to the queue.</summary>
    internal void Advance(InputQueue queue)
    {
        _currentFrame++;
        while (_nextStep < _steps.Length)
        {
            Step step = _steps[_nextStep];
            if (step.Command == Command.Until)
            {
                _awaitedObject = FindUiObject(step.Text);
                if (_awaitedObject is not { ActiveInScene: true })
                {
                    if (_currentFrame - _previousStepFrame > MaxWaitFrames)
                        Fail(step, $"\"{step.Text}\" did not appear within {MaxWaitFrames} frames");
                    return;
                }
            }
            else
            {
                if (_currentFrame < (step.IsRelative ? _previousStepFrame + step.Frame : step.Frame) || MustWaitForTarget(step))
                    return;
                if (step.Command != Command.Shot)
                    _awaitedObject = null;
            }
            _previousStepFrame = _currentFrame;
            _nextStep++;
            Execute(step, queue);
        }
    }

    /// <summary>Reports a failure if the program ends while an "until" line is still waiting for its UI object.</summary>
    internal void FailIfStillWaiting()
    {
        if (Application.ExitCode == 0 && !IsDone && _steps[_nextStep] is { Command: Command.Until } step)
            Fail(step, $"\"{step.Text}\" did not appear before the end");
    }

    /// <summary>
    /// Returns whether the step must wait because its UI object is not ready for input yet. A "press" step waits for the object it presses. Other input steps
    /// wait for the object named in the preceding "until" line, even if there are screenshots in between.
    /// </summary>
    private bool MustWaitForTarget(Step step)
    {
        SceneObject? target = step.Command switch
        {
            Command.Press => FindUiObject(step.Text),
            Command.Shot or Command.Quit => null,
            _ => _awaitedObject,
        };
        return target.Exists() && !Ui.IsReadyForInput(target);
    }

    private void Execute(Step step, InputQueue queue)
    {
        switch (step.Command)
        {
            case Command.Down:
                queue.AddKeyDownEvent(step.Key);
                break;
            case Command.Up:
                queue.AddKeyUpEvent(step.Key);
                break;
            case Command.Tap:
                queue.AddKeyDownEvent(step.Key);
                queue.AddKeyUpEvent(step.Key);
                break;
            case Command.Click:
                Click(queue, step.Position);
                break;
            case Command.Press:
                Press(step, queue);
                break;
            case Command.Type:
                queue.AddTextEvent(step.Text);
                break;
            case Command.Shot when MainLoop.Window == null:
                Log.Warn($"{_file}, line {step.Line}: the screenshot {step.Text} is skipped, because there is no window");
                break;
            case Command.Shot:
                var screenshotObject = new SceneObject("Screenshot") { KeepOnSceneChange = true };
                screenshotObject.Add<ScreenshotCoroutineOwner>().StartCoroutine(SaveScreenshot(step, screenshotObject));
                break;
            case Command.Quit:
                Application.Quit();
                break;
        }
    }

    private void Press(Step step, InputQueue queue)
    {
        if (FindUiObject(step.Text) is not { ActiveInScene: true } o || o.Get<LayoutBox>() is not { } box)
        {
            Fail(step, $"there is no active UI object \"{step.Text}\"");
            return;
        }
        Vec2 center = box.ScreenRect.Center;
        SceneObject? hitObject = Ui.HitTest(center);
        for (SceneObject? above = hitObject; above != null; above = above.Parent)
        {
            if (above != o)
                continue;
            Click(queue, center);
            return;
        }
        Fail(step, hitObject == null ? $"\"{step.Text}\" does not react to pointers" : $"\"{step.Text}\" is covered by \"{hitObject.Name}\"");
    }

    /// <summary>Waits until the frame is drawn and saves it as an image.</summary>
    private IEnumerator<Wait> SaveScreenshot(Step step, SceneObject screenshotObject)
    {
        yield return Wait.EndOfFrame;
        Screen.Capture(null, screenshot =>
        {
            try
            {
                File.WriteAllBytes(step.Text, screenshot.ToPng());
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Fail(step, e.Message);
            }
        });
        screenshotObject.Destroy();
    }

    private sealed class ScreenshotCoroutineOwner : Component;

    private static void Click(InputQueue queue, Vec2 at)
    {
        queue.AddPointerMoveEvent(0, at);
        queue.AddPointerDownEvent(0, at);
        queue.AddPointerUpEvent(0, at);
    }

    private static SceneObject? FindUiObject(string path)
    {
        foreach (Canvas canvas in RenderRegistry.Canvases)
        {
            if ((canvas.SceneObject.Name == path ? canvas.SceneObject : canvas.SceneObject.Find(path)) is { } found)
                return found;
        }
        return null;
    }

    private void Fail(Step step, string reason)
    {
        Log.Error($"{_file}, line {step.Line}: {reason}");
        _nextStep = _steps.Length;
        Application.Quit(FailureExitCode);
    }

    private Step ParseStep(string line, int number)
    {
        string[] words = line.Split((char[]?)null, 2, StringSplitOptions.RemoveEmptyEntries);
        string arguments = words.Length > 1 ? words[1].Trim() : "";
        if (words[0] == "until")
            return new(number, Command.Until, 0, true,
                arguments.Length > 0 ? arguments : throw CreateError("until requires the path of a UI object"), Key.None, default);
        if (!int.TryParse(words[0], NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int frame) || frame < 0)
            throw CreateError($"\"{words[0]}\" is not a frame number");

        words = arguments.Split((char[]?)null, 2, StringSplitOptions.RemoveEmptyEntries);
        arguments = words.Length > 1 ? words[1].Trim() : "";
        if (words.Length == 0 || !char.IsAsciiLetterLower(words[0][0]) || !Enum.TryParse(words[0], ignoreCase: true, out Command command)
            || command == Command.Until)
            throw CreateError("a command is expected: down, up, tap, click, press, type, shot or quit");
        var step = new Step(number, command, frame, line[0] == '+', arguments, Key.None, default);
        switch (command)
        {
            case Command.Down or Command.Up or Command.Tap:
                return Keys.TryParse(arguments, out Key key) ? step with { Key = key } : throw CreateError($"there is no key \"{arguments}\"");
            case Command.Click:
                string[] numbers = arguments.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
                if (numbers.Length == 2 && float.TryParse(numbers[0], CultureInfo.InvariantCulture, out float x)
                    && float.TryParse(numbers[1], CultureInfo.InvariantCulture, out float y))
                    return step with { Position = new(x, y) };
                throw CreateError("click requires two numbers, x and y");
            case Command.Quit:
                return step;
            default:
                return arguments.Length > 0 ? step : throw CreateError($"\"{words[0]}\" needs an argument");
        }

        InvalidDataException CreateError(string what) => new($"{_file}, line {number}: {what}");
    }
}
