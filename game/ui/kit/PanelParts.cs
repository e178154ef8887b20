using Quillon.Keystrand.Localisation;

namespace Amberlea.UI;

/// <summary>Small things that several panels have.</summary>
public static class PanelParts
{
    /// <summary>Adds the round button with a question mark.</summary>
    public static Button AddHowToButton(this IPlaced parent, Layout layout)
    {
        var button = parent.AddButton("How to", "", ButtonStyle.Of("ui-round"), layout.Loose());
        button.AddImage("Icon", "hint-question-mark", Layout.Centre(64, 64).Moved(0, 3));
        return button;
    }

    /// <summary>Adds a standing line of somebody who is pictured below it.</summary>
    /// <param name="tailX">From the middle of the bubble.</param>
    public static void AddSpeechBubble(this IPlaced parent, string key, Layout layout, float tailX)
    {
        var bubble = parent.AddImage("Bubble", "ui-speech", layout);
        bubble.AddImage("Tail", "ui-speech-tail", Layout.Bottom(78, 66).About(0.5f, 0.5f).Moved(tailX, -36)).Transform.LocalRotation = 90;
        bubble.AddText("Words", key, TextStyle.Body.At(0.5f, 0.5f).Fitted().Balanced(), Layout.Fill(34, 18, 34, 24));
    }
}
