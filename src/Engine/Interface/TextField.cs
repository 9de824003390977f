/*
 * Keeps an edited string, a caret index and the label that displays both. A click calls Focus,
 * which makes this the one field in the static Focused; from then on OnUpdate polls typed
 * characters and editing keys each frame. Edits go through the Text setter, which limits the
 * length, refreshes the display through Show and raises Changed. Enter, the back key or a touch
 * elsewhere leads to Unfocus, which raises Submitted.
 */
using System.Numerics;

namespace Nimbrel.Engine;

/// <summary>A single line of text that the player can edit after clicking it.</summary>
public sealed class TextField : Component, IClickable, ITouchable
{
    private static readonly string[] EditingKeys = ["Backspace", "Delete", "Left", "Right", "Home", "End"];

    private SceneObject? caretImage;
    /// <summary>
    /// Insertion index from 0 to Text.Length, also used to index Label.Glyphs. Typing x at 1 in
    /// "ab" gives "axb" and caret 2.
    /// </summary>
    private int caret;
    private float blink;

    /// <summary>The field that currently receives the keyboard input, or null.</summary>
    public static TextField? Focused { get; private set; }

    static TextField() => Statics.OnReset(static () => Focused = null);

    /// <summary>Raised with the new text whenever the text changes.</summary>
    public Listeners<string> Changed { get; } = new();

    /// <summary>Raised with the final text when the player has finished editing.</summary>
    public Listeners<string> Submitted { get; } = new();

    public required Label Label { get; init; }

    /// <summary>Object that is shown while the field is empty and not focused.</summary>
    public SceneObject? Placeholder { get; set; }

    public int MaxLength { get; set; } = 100;

    /// <summary>Returns true for characters that can be typed. Null to accept all characters.</summary>
    public Func<char, bool>? Accepts { get; set; }

    public bool Interactable { get; set; } = true;

    public string Text
    {
        get;
        set
        {
            value ??= "";
            if (value.Length > MaxLength) value = value[..MaxLength];
            // Compared after the cut: with MaxLength 3 and text "abc", setting "abcd" changes
            // nothing and raises nothing.
            if (field == value) return;
            field = value;
            // Shorter text may end before the caret, and a later Insert beyond the end would
            // throw.
            caret = Math.Min(caret, value.Length);
            Show();
            if (HasObject) Changed.InvokeSafely(this, value);
        }
    } = "";

    public bool IsFocused => Focused == this;

    bool ITouchable.BlocksTouches => true;

    public void Focus()
    {
        if (IsFocused || !Interactable || !IsActiveAndEnabled) return;
        // The previous field submits its text before this one takes the focus.
        Focused?.Unfocus();
        Focused = this;
        caret = Text.Length;
        blink = 0f;
        Show();
    }

    /// <summary>Ends editing and raises <see cref="Submitted"/>.</summary>
    public void Unfocus()
    {
        if (!IsFocused) return;
        // Cleared before Show and Submitted, so the caret is hidden and listeners already find the
        // field unfocused.
        Focused = null;
        Show();
        Submitted.InvokeSafely(this, Text);
    }

    void IClickable.OnClick(Press press)
    {
        Focus();
        // Focus does nothing if the field is already focused, which still lets a click move the
        // caret, but it can also refuse.
        if (!IsFocused) return;
        var x = press.PositionIn(Label.Rect).X;
        var glyphs = Label.Glyphs;
        // Counts the glyphs whose middle lies left of the click. With middles at 5, 15 and 25, a
        // click at 17 gives caret 2.
        caret = 0;
        while (caret < glyphs.Length && x > glyphs[caret].Middle.X) caret++;
        Show();
    }

    protected internal override void OnWake()
    {
        Object.RequireRect();
        if (Get<Mask>() is null) Object.Add(new Mask());
        Label.IsRich = Label.Wraps = false;
        Label.Object.Add(caretImage = new SceneObject("caret") { UiRect.At(Align.Left, width: 3f, height: Label.Size),
            new Image { BlocksTouches = false } });
        caretImage.Active = false;
    }

    protected internal override void OnEnabled() => Show();

    protected internal override void OnDisabled()
    {
        // Drops the focus without raising Submitted, unlike Unfocus.
        if (IsFocused) Focused = null;
    }

    protected internal override void OnUpdate()
    {
        if (!IsFocused) return;
        if (Input.IsKeyDown("Enter") || Input.IsKeyDown(Input.BackKey) || IsTouchedElsewhere())
        {
            Unfocus();
            return;
        }
        // Emoji are ignored, because no font has them.
        foreach (var character in Input.Typed)
            if (Text.Length < MaxLength && !char.IsControl(character) && !char.IsSurrogate(character) && (Accepts is null || Accepts(character)))
                Text = Text.Insert(caret++, character.ToString());
        foreach (var key in EditingKeys)
            if (Input.IsKeyDown(key)) Edit(key);

        blink += Time.UnscaledDelta;
        if (Input.Typed.Length > 0) blink = 0f;
        // Needed every frame, as blinking and plain caret moves don't pass through the Text
        // setter.
        Show();
    }

    private bool IsTouchedElsewhere() =>
        Input.TouchCount > 0 && Input.Touches[0].Phase == TouchPhase.Began && !Ui.IsAt(Input.Touches[0].Position, Object);

    private void Edit(string key)
    {
        blink = 0f;
        switch (key)
        {
            case "Backspace" when caret > 0:
                // Moves first, so that Remove takes the character left of the old position: "abc"
                // at 3 becomes "ab" at 2.
                caret--;
                Text = Text.Remove(caret, 1);
                break;
            case "Delete" when caret < Text.Length:
                Text = Text.Remove(caret, 1);
                break;
            case "Left":
                caret = Math.Max(0, caret - 1);
                break;
            case "Right":
                caret = Math.Min(Text.Length, caret + 1);
                break;
            case "Home":
                caret = 0;
                break;
            case "End":
                caret = Text.Length;
                break;
        }
    }

    private void Show()
    {
        // Text can be set before OnWake has created the caret; OnEnabled shows it later.
        if (!HasObject || caretImage is null) return;
        Label.Text = Text;
        if (Placeholder is not null) Placeholder.Active = Text.Length == 0 && !IsFocused;
        // Visible for the first 0.55 of each second, so resetting blink to 0 shows the caret at
        // once.
        caretImage.Active = IsFocused && blink % 1f < 0.55f;
        if (!IsFocused) return;
        var glyphs = Label.Glyphs;
        // Left edge of the glyph at the caret, else the end of the last glyph. Without glyphs, the
        // alignment decides: minimum -100, width 200 and fraction 0.5 give 0.
        var x = caret < glyphs.Length ? glyphs[caret].Pen.X : glyphs.Length > 0 ? glyphs[^1].Pen.X + glyphs[^1].Width : Label.Rect.Min.X
            + Label.Rect.Width * Label.Align.Fraction().X;
        caretImage.Rect!.AnchoredPosition = new Vector2(x - Label.Rect.Min.X, 0f);
    }
}
