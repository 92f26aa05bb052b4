using System.ComponentModel;
using System.Diagnostics;
using System.Text.RegularExpressions;

namespace Ostrel.Tools.Recorder;

/// <summary>Hands the pictures of a clip to another program, as it was told to on the command line.</summary>
/// <param name="command">The program and what it is told; <see cref="SetVariables"/> says what stands for the clip.</param>
public sealed class ImageMagickConverter(string command)
{
    /// <returns>Whether the program has done it.</returns>
    public bool Convert(string inputFolder, string gifName, string outputFolder)
    {
        var (program, arguments) = command.Split(' ', 2) is [var first, var rest] ? (first, rest) : (command, "");
        try
        {
            using var running = Process.Start(program, SetVariables(arguments, inputFolder, gifName, outputFolder));
            running.WaitForExit();
            if (running.ExitCode == 0) return true;
            Console.Error.WriteLine($"{program} could not convert {gifName}: {running.ExitCode}");
        }
        catch (Win32Exception error)
        {
            Console.Error.WriteLine($"{program} cannot be run: {error.Message}");
        }

        return false;
    }

    public static string SetVariables(string arguments, string inputFolder, string gifName, string outputFolder) =>
        Regex.Replace(arguments, "INPUT_PATH|OUTPUT_PATH|GIFNAME", found => found.Value switch
        {
            "INPUT_PATH" => inputFolder,
            "OUTPUT_PATH" => outputFolder,
            _ => gifName,
        });
}
