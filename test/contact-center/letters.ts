/** As these programs write them, with blanks and lines wherever they break them. */
export const letters = {
  outlook: `<style>p.MsoNormal { margin: 0cm }</style><div class="WordSection1">
<p class="MsoNormal"><span lang="EN-US">Please ship <b>12</b></span><span lang="EN-US"> 500 W adapters, and
not </span><b><span lang="EN-US" style="color:red">10 </span></b><span lang="EN-US">to <st1:City w:st="on">Leeds</st1:City> or
 <st1:City>York</st1:City> .<o:p></o:p></span></p>
<p class="MsoNormal"><span lang="EN-US"><o:p>&nbsp;</o:p></span></p>
<p class="MsoNormal"><span style="font-size:10.0pt">Tel. </span><span style="color:#1F497D">+44 </span><span>20 </span>7946 0018 <br>
&nbsp; &nbsp;Room <u> 4 </u><o:p></o:p></p>
</div>`,
  gmail: `<div dir="ltr">We need <span style="background-color:rgb(255,255,0)">3 </span><font color="#ff0000">new </font>phones.<div><br></div>-- <br>
<div class="gmail_signature"><b>Ann Lee</b>&nbsp;|&nbsp; <span>Sales</span> <span>Team </span></div></div><br>
<blockquote class="gmail_quote"><u></u>

  <div>
    <p>Thank <i>you</i>
      for <b> writing</b>.</p>
  </div>
</blockquote>`,
  appleMail: `Hello,<div><br></div><div>order <b>4711</b>&nbsp;is <i>here</i>, but&nbsp;<span style="caret-color: rgb(0, 0, 0);">two </span><span>parts </span>are
missing. &nbsp;Thanks!</div><br class="Apple-interchange-newline"><div>Dear <span class="Apple-converted-space">&nbsp;</span>customer</div>`,
  word: `<p class=MsoNormal>Columns:<span style='mso-spacerun:yes'>&nbsp;&nbsp; </span>12<span style='mso-tab-count:1'>&nbsp;&nbsp;&nbsp;&nbsp;&nbsp; </span>500<b><span
style='font-size:12.0pt'> W</span></b><span
class=SpellE> adapters</span></p>`,
  excel: `<table border=0 width=128 style='border-collapse:collapse'>
 <col width=64 span=2 style='width:48pt'>
 <tr height=20>
  <td height=20 width=64>Part <font class="font5">no. </font><font
  class="font0">7</font></td>
  <td align=right>1 500</td>
 </tr>
</table>`,
  libreOffice: `<p style="line-height: 100%">
Ship <b>12</b> <i>500 W</i> adapters
and <font color="#c9211e">10 </font><font face="Arial, sans-serif"><font size="2">cables
</font></font>today.</p>`,
  thunderbird: `<p>Dear <b>Maya</b> <u>Lee</u>,<br>
    </p>
    <pre class="moz-quote-pre" wrap="">Item   Seats
  Phone  12
</pre>
    <pre class="moz-signature" cols="72">-- 
Tel.  +49 30 901820</pre>`,
  newsletter: `<table width="100%"><tr><td><a href="https://a.example" style="display:inline-block"> Buy now </a> or <a href="https://a.example">read <b>more </b></a><img alt="" width="20" height="20"> here
 <span style="DISPLAY: none">hidden </span> today</td></tr></table>`,
  keptBlanks: `<div style="white-space: pre-wrap">  two  blanks
and a line</div><span style="white-space-collapse:preserve">a  b </span>c<div style="white-space:pre-line">one   two
  three </div>after`,
  japanese: `<div>お世話になっております。
株式会社テストの<b>山田</b>です。<br>
注文番号<span lang="EN-US"> 4711 </span>の　件で、<span>12 </span>個 届きました。</div>`,
  bareText: `Hello <b>you</b> there
<br> next  line <p> para </p> tail`,
};
